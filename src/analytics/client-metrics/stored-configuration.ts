/*
 * Lays down which fields the stored metrics configuration and coin states have, with their
 * numbers, kinds and default values. The small messages are built first and nested into larger
 * ones, up to the cache that holds a response, its time and the state. The exported types are
 * derived from these definitions, so a changed field also changes what the converters have to
 * supply.
 */
import {
  bool,
  double,
  field,
  float,
  int64,
  list,
  message,
  optional,
  string,
  uint32,
  type ValueOf,
} from './stored-message.ts';

// The numbers are those of `metrics-cache.proto`.

const timestamp = message({ seconds: field(1, int64, 0n), nanos: field(2, uint32, 0) });
/**
 * Has no fields: that it is there is all it says. It reads as an empty object, which is truthy,
 * while an absent one is undefined.
 */
const nothing = message({});

/** How long the result of a throw holds: at most one of these is there. */
const stickiness = message({
  independent: optional(1, nothing),
  permanent: optional(2, nothing),
  nResults: optional(3, uint32),
  nSeconds: optional(4, float),
});

const coin = message({
  fraction: field(1, double, 0),
  stickiness: optional(2, stickiness),
});

const reportingConfig = message({
  metricNamespace: field(1, string, ''),
  maxTimeUntilRefreshSeconds: field(2, uint32, 0),
  stopPublicationForSeconds: field(3, uint32, 0),
  dropSamples: optional(4, coin),
  dropPeriods: optional(5, coin),
  dropFractionOfHostsPerMetric: field(6, double, 0),
  aggregationIntervalSeconds: field(7, uint32, 0),
});

/**
 * The numbers, not the names or the order, identify fields in stored text. Renaming one is
 * harmless to what pages have already kept, renumbering is not.
 */
const response = message({
  reportingConfigs: list(1, reportingConfig),
  publicationIntervalSeconds: field(3, uint32, 0),
  maxScopesPerRequest: field(4, uint32, 0),
  stopPublicationForSeconds: field(5, uint32, 0),
  debugInfos: list(6, string),
});

/**
 * A coin not yet thrown has only default values and so takes no bytes of its own; reading fills
 * them in again.
 */
const coinState = message({
  lastFlipTime: optional(1, timestamp),
  lastResult: field(2, bool, false),
  numTimesChecked: field(3, uint32, 0),
});

const namespaceCoinState = message({
  namespace: field(1, string, ''),
  coins: optional(
    2,
    message({ dropPeriodCoin: optional(1, coinState), dropSamplesCoin: optional(2, coinState) }),
  ),
});

const filterState = message({
  filterID: field(1, uint32, 0),
  namespaceCoinState: list(2, namespaceCoinState),
});

/** What pages remember of the cloud's wishes about client metrics, and of their own sampling. */
export const metricsCache = message({
  config: optional(1, response),
  timeStored: optional(2, timestamp),
  state: optional(3, filterState),
});

export type StoredCoin = ValueOf<typeof coin>;
export type StoredConfig = ValueOf<typeof reportingConfig>;
export type StoredResponse = ValueOf<typeof response>;
export type CoinState = ValueOf<typeof coinState>;
export type FilterState = ValueOf<typeof filterState>;
