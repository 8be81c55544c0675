/*
 * Translates the cloud's answer between the names of the API and those of the stored message, in
 * both directions. Coins go through their own converters, everything else is copied field by
 * field. The way there and back isn't exact: what the answer left out returns as its default
 * value.
 */
import type { MetricReportingConfig, RecordResponse } from './record-request.ts';
import { APIv2CoinToProtobufCoin, protobufCoinToAPIv2Coin } from './sticky-coin.ts';
import type { StoredConfig, StoredResponse } from './stored-configuration.ts';

/** The form in which the cloud's wishes are kept on disk. */
export function toStoredResponse(response: RecordResponse): StoredResponse {
  // The stored message has no optional numbers or lists, so an answer without
  // `publication_interval_seconds` is kept as 0 and comes back as 0, not as undefined. Coins are
  // optional there: a missing one stays undefined and differs from one with a fraction of 0.
  return {
    reportingConfigs: (response.reporting_configs ?? []).map((config) => ({
      metricNamespace: config.metric_namespace,
      maxTimeUntilRefreshSeconds: config.max_time_until_refresh_seconds ?? 0,
      stopPublicationForSeconds: config.stop_publication_for_seconds ?? 0,
      dropSamples: config.drop_samples && APIv2CoinToProtobufCoin(config.drop_samples),
      dropPeriods: config.drop_periods && APIv2CoinToProtobufCoin(config.drop_periods),
      dropFractionOfHostsPerMetric: config.drop_fraction_of_hosts_per_metric ?? 0,
      aggregationIntervalSeconds: config.aggregation_interval_seconds ?? 0,
    })),
    publicationIntervalSeconds: response.publication_interval_seconds ?? 0,
    maxScopesPerRequest: response.max_scopes_per_request ?? 0,
    stopPublicationForSeconds: response.stop_publication_for_seconds ?? 0,
    debugInfos: response.debug_infos ?? [],
  };
}

export function fromStoredResponse(stored: StoredResponse): RecordResponse {
  // Zeros are handed on as they are, so readers can't tell them from values the cloud left out.
  // The debug infos are copied because the stored list is read-only.
  return {
    reporting_configs: stored.reportingConfigs.map(fromStoredConfig),
    publication_interval_seconds: stored.publicationIntervalSeconds,
    max_scopes_per_request: stored.maxScopesPerRequest,
    stop_publication_for_seconds: stored.stopPublicationForSeconds,
    debug_infos: [...stored.debugInfos],
  };
}

function fromStoredConfig(stored: StoredConfig): MetricReportingConfig {
  return {
    metric_namespace: stored.metricNamespace,
    max_time_until_refresh_seconds: stored.maxTimeUntilRefreshSeconds,
    stop_publication_for_seconds: stored.stopPublicationForSeconds,
    drop_samples: stored.dropSamples && protobufCoinToAPIv2Coin(stored.dropSamples),
    drop_periods: stored.dropPeriods && protobufCoinToAPIv2Coin(stored.dropPeriods),
    drop_fraction_of_hosts_per_metric: stored.dropFractionOfHostsPerMetric,
    aggregation_interval_seconds: stored.aggregationIntervalSeconds,
  };
}
