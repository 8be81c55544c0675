import { type Clock, toMilliseconds } from './instant.ts';
import type { Tags } from './metric-names.ts';
import type { MetricReportingConfig, MetricScope, StickyCoin } from './record-request.ts';
import { buildScope } from './scope-builder.ts';
import type { SpanStore, StoredSpan, WaitingScope } from './span-store.ts';
import { newCoinState, observeCoin } from './sticky-coin.ts';
import type { CoinState, FilterState } from './stored-configuration.ts';
import { hash32, stringToUtf8ByteArray } from './value-hash.ts';

/** How a namespace is sampled. */
export interface NamespaceSampling {
  config: MetricReportingConfig;
  dropPeriodCoin: CoinState;
  dropSamplesCoin: CoinState;
}

export type NamespaceMap = ReadonlyMap<string, NamespaceSampling>;

export interface Partition {
  scopes: MetricScope[];
  /** Namespaces that had spans in the store. */
  storedNamespaces: Set<string>;
  spansRetained: number;
  samplesRetainedByNs: Map<string, number>;
  observationsRetained: number;
  /** For scopes that surely didn't arrive: they go out with a later publication. */
  putBack(): Promise<void>;
}

/** Scopes in one request when the cloud doesn't set a limit. */
const defaultMaxScopes = 1000;

/** Decides which of the stored spans are published now, later or never, as the cloud wishes. */
export class SpanGroupFilter {
  readonly #filterId: number;
  readonly #random: () => number;
  readonly #clock: Clock;
  readonly #maxScopes: number;
  readonly #namespaces: NamespaceMap;
  /** When the pauses of the namespaces began, on the clock. */
  readonly #startedAtMs: number;

  constructor(
    filterId: number,
    random: () => number,
    clock: Clock,
    maxScopes: number | undefined,
    namespaces: NamespaceMap,
  ) {
    this.#filterId = filterId;
    this.#random = random;
    this.#clock = clock;
    // On disk a missing limit becomes 0.
    this.#maxScopes = Math.min(maxScopes || defaultMaxScopes, defaultMaxScopes);
    this.#namespaces = namespaces;
    this.#startedAtMs = toMilliseconds(clock.now());
  }

  /** A filter for the same installation under a new configuration. */
  extend(maxScopes: number | undefined, namespaces: NamespaceMap): SpanGroupFilter {
    return new SpanGroupFilter(this.#filterId, this.#random, this.#clock, maxScopes, namespaces);
  }

  getConfiguredNamespaces(): ReadonlySet<string> {
    return new Set(this.#namespaces.keys());
  }

  getState(): FilterState {
    const namespaceCoinState = [...this.#namespaces].map(
      ([namespace, { dropPeriodCoin, dropSamplesCoin }]) => ({
        namespace,
        coins: { dropPeriodCoin, dropSamplesCoin },
      }),
    );
    return { filterID: this.#filterId, namespaceCoinState };
  }

  /** Takes what is to be published now (whole seconds) out of the store. */
  async partitionAndSerializeSpans(
    store: SpanStore,
    browserTags: Tags,
    now: number,
    uncountedNamespaces: readonly string[],
  ): Promise<Partition> {
    const storedNamespaces = new Set<string>();
    const taken = await store.takeScopes(this.#maxScopes, (spans) => {
      for (const { namespace } of spans) storedNamespaces.add(namespace);
      return this.#buildScopes(spans, browserTags, now);
    });
    const partition: Partition = {
      scopes: taken.map(({ scope }) => scope),
      storedNamespaces,
      spansRetained: 0,
      samplesRetainedByNs: new Map(),
      observationsRetained: 0,
      putBack: () => store.returnScopes(taken),
    };
    for (const { scope, spans } of taken) {
      const namespace = scope.metric_namespace;
      storedNamespaces.add(namespace);
      if (uncountedNamespaces.includes(namespace)) continue;
      const { samplesRetainedByNs } = partition;
      const samples = countSamples(scope, 'numerical_data');
      partition.spansRetained += spans;
      partition.observationsRetained += countSamples(scope, 'set_data');
      if (samples === 0) continue;
      samplesRetainedByNs.set(namespace, (samplesRetainedByNs.get(namespace) ?? 0) + samples);
    }
    return partition;
  }

  #buildScopes(
    spans: readonly StoredSpan[],
    browserTags: Tags,
    now: number,
  ): { scopes: WaitingScope[]; staying: StoredSpan[] } {
    const staying: StoredSpan[] = [];
    const scopes: WaitingScope[] = [];
    for (const [namespace, own] of Map.groupBy(spans, (span) => span.namespace)) {
      const sampling = this.#namespaces.get(namespace);
      if (!sampling || this.#isPaused(sampling.config)) {
        staying.push(...own);
        continue;
      }
      const { aggregation_interval_seconds: interval = 0 } = sampling.config;
      const periodOf = (time: number) => (interval > 0 ? Math.floor(time / interval) : 0);
      for (const [period, group] of Map.groupBy(own, ({ storedAt }) => periodOf(storedAt))) {
        // More may come: each period is published, or dropped, as a whole.
        if (interval > 0 && period === periodOf(now)) {
          staying.push(...group);
          continue;
        }
        const retained = this.#isPeriodDropped(sampling)
          ? []
          : group.filter((span) => !this.#isDropped(sampling, span));
        if (retained.length > 0) scopes.push(buildScope(namespace, retained, browserTags, now));
      }
    }
    return { scopes, staying };
  }

  #isPaused({ stop_publication_for_seconds: pause = 0 }: MetricReportingConfig): boolean {
    return toMilliseconds(this.#clock.now()) - this.#startedAtMs < pause * 1000;
  }

  #isPeriodDropped(sampling: NamespaceSampling): boolean {
    return this.#observe(sampling, 'dropPeriodCoin', sampling.config.drop_periods);
  }

  #isDropped(sampling: NamespaceSampling, span: StoredSpan): boolean {
    // JSON has no such numbers: the cloud would refuse the whole request.
    if (!span.samples.every(Number.isFinite)) return true;
    const { drop_fraction_of_hosts_per_metric: fraction = 0, drop_samples } = sampling.config;
    // Always the same metrics on this installation, and others on others.
    const place = hash32(stringToUtf8ByteArray(span.metricName), this.#filterId) / 2 ** 32;
    return place < fraction || this.#observe(sampling, 'dropSamplesCoin', drop_samples);
  }

  #observe(
    sampling: NamespaceSampling,
    name: 'dropPeriodCoin' | 'dropSamplesCoin',
    coin: StickyCoin | undefined,
  ): boolean {
    if (!coin) return false;
    const { nextState, result } = observeCoin(this.#random, coin, sampling[name]);
    sampling[name] = nextState;
    return result;
  }
}

/** Coins go on as the state has them. */
export function makeNamespaceMap(
  configs: readonly MetricReportingConfig[],
  { namespaceCoinState }: FilterState,
): NamespaceMap {
  const coinsOf = new Map(namespaceCoinState.map(({ namespace, coins }) => [namespace, coins]));
  return new Map(
    configs.map((config) => {
      const { dropPeriodCoin = newCoinState(), dropSamplesCoin = newCoinState() } =
        coinsOf.get(config.metric_namespace) ?? {};
      return [config.metric_namespace, { config, dropPeriodCoin, dropSamplesCoin }];
    }),
  );
}

function countSamples({ descendants }: MetricScope, kind: 'numerical_data' | 'set_data'): number {
  return descendants
    .flatMap(({ metrics }) => metrics)
    .filter(({ data }) => data['.tag'] === kind)
    .reduce((count, { data }) => count + data.samples.length, 0);
}
