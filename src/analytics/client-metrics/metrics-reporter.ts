import { type Clock, TimeUnit, toMilliseconds } from './instant.ts';
import { type MetricId, type Tags, validateMetric, validateTags } from './metric-names.ts';
import type { MetricSink } from './metric-span.ts';

/** Makes metrics, which hand every recorded value to the sink at once. Wrong names and tags throw. */
export class MetricsReporterImpl {
  readonly #sink: MetricSink;
  readonly #clock: Clock;
  readonly #originId: string;
  readonly #tags: Tags;

  private constructor(sink: MetricSink, clock: Clock, originId: string, tags: Tags) {
    this.#sink = sink;
    this.#clock = clock;
    this.#originId = originId;
    this.#tags = tags;
  }

  /** `originId` tells this installation from others. */
  static root(sink: MetricSink, clock: Clock, originId = ''): MetricsReporterImpl {
    return new MetricsReporterImpl(sink, clock, originId, {});
  }

  /** A reporter whose metrics all carry these tags, too. */
  child(tags: Tags): MetricsReporterImpl {
    return new MetricsReporterImpl(this.#sink, this.#clock, this.#originId, this.#merge(tags));
  }

  createStats(metric: MetricId, tags: Tags = {}): Stats {
    return new Stats(this.#sink, validateMetric(metric), this.#merge(tags));
  }

  createCounter(metric: MetricId, tags: Tags = {}): Counter {
    return new Counter(this.createStats(metric, tags));
  }

  /** The timer runs from now on. */
  createTimer(metric: MetricId, tags: Tags = {}): Timer {
    return new Timer(this.createStats(metric, tags), this.#clock);
  }

  createSet(metric: MetricId, tags: Tags = {}): SetMetric {
    return new SetMetric(this.#sink, validateMetric(metric), this.#merge(tags), this.#originId);
  }

  #merge(tags: Tags): Tags {
    return { ...this.#tags, ...validateTags(tags) };
  }
}

/** Sizes, durations and other numbers. */
export class Stats {
  readonly #sink: MetricSink;
  readonly #metric: MetricId;
  readonly #tags: Tags;

  constructor(sink: MetricSink, metric: MetricId, tags: Tags) {
    this.#sink = sink;
    this.#metric = { ...metric };
    this.#tags = tags;
  }

  record(value: number): void {
    if (typeof value !== 'number') throw new Error('value must be a number');
    const { ns: namespace, name: metricName } = this.#metric;
    const samples = [value];
    this.#sink.recordSpan({ type: 'histogram', namespace, metricName, tags: this.#tags, samples });
  }

  recordDuration(value: number, unit: TimeUnit): void {
    this.record(toMilliseconds({ value, unit }));
  }
}

/** Adds up until it is recorded. */
export class Counter {
  value = 0;
  readonly #stats: Stats;

  constructor(stats: Stats) {
    this.#stats = stats;
  }

  increment(by = 1): void {
    this.value += by;
  }

  decrement(by = 1): void {
    this.value -= by;
  }

  reset(value = 0): void {
    this.value = value;
  }

  /** Records the value, if only 0, and begins anew. */
  record(): void {
    this.#stats.record(this.value);
    this.reset();
  }
}

export class Timer {
  readonly #stats: Stats;
  readonly #clock: Clock;
  #startedAtMs: number;

  constructor(stats: Stats, clock: Clock) {
    this.#stats = stats;
    this.#clock = clock;
    this.#startedAtMs = toMilliseconds(clock.now());
  }

  /** Records the time since the start and starts again. */
  record(): void {
    const now = toMilliseconds(this.#clock.now());
    this.#stats.recordDuration(now - this.#startedAtMs, TimeUnit.MILLISECONDS);
    this.#startedAtMs = now;
  }

  reset(): void {
    this.#startedAtMs = toMilliseconds(this.#clock.now());
  }
}

/** Counts how many different values there are. The values themselves never leave the machine. */
export class SetMetric {
  readonly #sink: MetricSink;
  readonly #metric: MetricId;
  readonly #tags: Tags;
  readonly #originId: string;

  constructor(sink: MetricSink, metric: MetricId, tags: Tags, originId: string) {
    this.#sink = sink;
    this.#metric = { ...metric };
    this.#tags = tags;
    this.#originId = originId;
  }

  observe(value: string): void {
    if (typeof value !== 'string') throw new Error('value must be a string');
    const { ns: namespace, name: metricName } = this.#metric;
    this.#sink.recordSetSpan({ type: 'set', namespace, metricName, tags: this.#tags, value });
  }

  observeOriginId(): void {
    this.observe(this.#originId);
  }
}
