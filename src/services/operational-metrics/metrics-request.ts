/*
 * Turns a queue of metrics into the body of a single cloud request. The whole queue shares one
 * scope, and each metric becomes a descendant of it with its own tags and one sample. Names, tag
 * names and tag values go through the same text wrapper. Nothing is sent or remembered here.
 */
import type { BuildChannel, EnvironmentContext } from '#runtime/environment-context.ts';
import type { MetricTags } from '#runtime/metrics/metric-record.ts';

/** A metric that waits to be sent. */
export interface QueuedMetric {
  kind: 'counter' | 'histogram';
  name: string;
  /** Since the epoch. */
  timestampSec: number;
  value: number;
  tags?: MetricTags | undefined;
}

const namespace = 'vesk_desktop';

/** What the cloud takes. It tells counters from other metrics by their names. */
export function toMetricsRequest(
  metrics: readonly QueuedMetric[],
  {
    buildChannel,
    platform,
    version,
  }: Pick<EnvironmentContext, 'buildChannel' | 'platform' | 'version'>,
): Record<string, unknown> {
  // `kind` stays out of the body. The scope carries one time, that of the first metric; an empty
  // queue gives an undefined time and no descendants.
  return {
    environment: environmentOf(buildChannel),
    artifact_name: buildChannel === 'production' ? 'Havlund Vesk' : 'Havlund Vesk Canary',
    artifact_version: version,
    client_metadata: { client_version: 26, implementation: { '.tag': 'javascript' } },
    trigger: { '.tag': 'trigger_publish' },
    os: { name: { '.tag': systems[platform] }, version: 'unknown' },
    origin_identifier: '',
    known_namespaces: [namespace],
    scopes: [
      {
        metric_namespace: namespace,
        timestamp_sec: metrics[0]?.timestampSec,
        tags: [],
        descendants: metrics.map(({ name, value, tags = {} }) => ({
          tags: toTagList(tags),
          metrics: [{ name: toText(name), data: { '.tag': 'numerical_data', samples: [value] } }],
          user_id_association: { '.tag': 'fs_v2_unknown' },
        })),
      },
    ],
  };
}

/** The cloud knows no others. */
const systems = { darwin: 'mac', win32: 'windows', linux: 'unknown_os' };

function environmentOf(buildChannel: BuildChannel): string {
  if (buildChannel === 'production') return 'prod';
  return buildChannel === 'staging' ? 'stage' : 'developer';
}

/**
 * Tags without a value are dropped before `String` could turn them into the words "null" or
 * "undefined"; 0 and false stay. `{ rank: 1, page: null }` gives one entry, `rank` with the text
 * "1".
 */
function toTagList(tags: MetricTags): unknown[] {
  return Object.entries(tags)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => ({ name: toText(name), value: toText(String(value)) }));
}

function toText(text: string) {
  return { value: { '.tag': 'string_value', string_value: text } };
}
