/** What pages keep of the configuration of their client metrics. */
export * from './generated/client-metrics/metrics-cache_pb.ts';
