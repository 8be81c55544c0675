/**
 * What pages keep of the configuration of their client metrics. They read it by a smaller description of
 * their own, `analytics/client-metrics/stored-configuration.ts`, whose test holds it to this one.
 */
export * from './generated/client-metrics/metrics-cache_pb.ts';
