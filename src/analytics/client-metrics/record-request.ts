import type { Tags } from './metric-names.ts';

/** Version of this library; the main process's own sender has another one. */
export const CLIENT_VERSION = 30;

/** Reports measured values, or only asks how to report them. The cloud answers both alike. */
export interface RecordRequest {
  scopes: MetricScope[];
  /** Namespaces that the cloud's answer should configure. */
  known_namespaces: string[];
  environment: string;
  artifact_name: string;
  artifact_version: string;
  client_metadata: { client_version: number; implementation: { '.tag': string } };
  trigger: { '.tag': 'trigger_heartbeat' | 'trigger_publish' };
  os: OperatingSystem;
  origin_identifier: string;
}

export interface OperatingSystem {
  name: { '.tag': 'mac' | 'windows' | 'android' | 'ios' | 'unknown_os' };
  version: string;
}

/** Metrics of one namespace. */
export interface MetricScope {
  metric_namespace: string;
  /** When it was built, in whole seconds since the epoch. */
  timestamp_sec: number;
  tags: TagEntry[];
  descendants: MetricGroup[];
}

export interface MetricGroup {
  tags?: TagEntry[];
  metrics: MetricEntry[];
}

export interface MetricEntry {
  name: TextValue;
  /** Samples of sets are the hashes of the observed values. */
  data: { '.tag': 'numerical_data' | 'set_data'; samples: number[] };
}

export interface TagEntry {
  name: TextValue;
  value: TextValue;
}

export interface TextValue {
  value: { '.tag': 'string_value'; string_value: string };
}

/** How the cloud wants to get metrics. It may leave out whatever it likes. */
export interface RecordResponse {
  reporting_configs?: MetricReportingConfig[] | undefined;
  /** Between publications; 0: publish whatever comes at once. */
  publication_interval_seconds?: number | undefined;
  max_scopes_per_request?: number | undefined;
  /** A pause that begins now; 0 for none. */
  stop_publication_for_seconds?: number | undefined;
  debug_infos?: string[] | undefined;
}

export interface MetricReportingConfig {
  metric_namespace: string;
  /** How long a copy of this stays usable. */
  max_time_until_refresh_seconds?: number | undefined;
  stop_publication_for_seconds?: number | undefined;
  drop_samples?: StickyCoin | undefined;
  drop_periods?: StickyCoin | undefined;
  drop_fraction_of_hosts_per_metric?: number | undefined;
  aggregation_interval_seconds?: number | undefined;
}

/** Decides with a probability, and then sticks to it for a while. */
export interface StickyCoin {
  /** Probability of true, from 0 to 1. */
  fraction?: number | undefined;
  stickiness?: { limit?: CoinLimit | undefined } | undefined;
}

export type CoinLimit =
  | { '.tag': 'independent' }
  | { '.tag': 'permanent' }
  | { '.tag': 'n_results'; n_results: number }
  | { '.tag': 'n_seconds'; n_seconds: number };

export function createRecordRequest(
  fields: Pick<
    RecordRequest,
    'scopes' | 'known_namespaces' | 'trigger' | 'os' | 'origin_identifier'
  >,
): RecordRequest {
  return {
    ...fields,
    environment: 'developer',
    artifact_name: 'havlund-web',
    artifact_version: '0'.repeat(40),
    client_metadata: {
      client_version: CLIENT_VERSION,
      implementation: { '.tag': 'javascript' },
    },
  };
}

export function formatTags(tags: Tags): TagEntry[] {
  return zipTags(Object.keys(tags), Object.values(tags));
}

export function zipTags(names: readonly string[], values: readonly string[]): TagEntry[] {
  if (names.length !== values.length) {
    throw new Error('Cannot zip values of different dimensions!');
  }
  return values.map((value, index) => ({ name: toText(names[index] ?? ''), value: toText(value) }));
}

export function toText(text: string): TextValue {
  return { value: { '.tag': 'string_value', string_value: text } };
}
