/*
 * Buffers recorded spans in memory, moves them to a store that open pages can share, and sends
 * them to the cloud from there. The work forms a chain of promises: a recorded span schedules a
 * flush behind the current request, and the flush publishes by itself if there is no publish
 * timer, or else leaves that to the timer. Answers of the cloud act on the sink in turn, as they
 * set the interval, the pause and the configured namespaces. What the sink counts about itself is
 * stored beside the spans and reported as metrics, too.
 */
import { type FilterState, writeConfiguration } from './configuration-cache.ts';
import { type ExceptionReporter, exceptionTag } from './exception-reporter.ts';
import type { Executor } from './executor.ts';
import type { Initializer } from './initialization.ts';
import { type Clock, TimeUnit } from './instant.ts';
import { Instrumentation, SELF_INSTRUMENTATION_NAMESPACE } from './instrumentation.ts';
import type { MetricSetSpan, MetricSink, MetricSpan } from './metric-span.ts';
import type { ClientFactory } from './metrics-client.ts';
import { MetricsReporterImpl } from './metrics-reporter.ts';
import { type CacheFactory, getOriginId, type PageStorage } from './page-storage.ts';
import type { PlatformDetector } from './platform-detector.ts';
import { countRetained, publish } from './publication.ts';
import type { RecordResponse } from './record-request.ts';
import { makeNamespaceMap, type Partition, SpanGroupFilter } from './span-group-filter.ts';
import type { HashedSetSpan, SpanStore } from './span-store.ts';
import { hash } from './value-hash.ts';

/**
 * Whether a publication could go ahead or fell into a pause.
 */
export const PublishType = { ALLOWED: 'allowed', DENIED: 'denied' } as const;

export interface SinkEvents {
  emit(event: 'initialized' | 'publicationPaused' | 'publicationResumed'): void;
  emit(event: 'publish', type: (typeof PublishType)[keyof typeof PublishType]): void;
}

/** Spans that wait in memory at most, of each kind. */
const BUFFERED_SPANS_MAX = 5000;

/** Used where the cloud doesn't say how often it wants to hear from us. */
const defaultPublicationIntervalSeconds = 60;

/**
 * Namespaces without a configuration are counted together under this name.
 */
const unconfigured = 'UNCONFIGURED';

/**
 * Takes all metrics of a page, keeps them on disk, and publishes them as often as the cloud wants.
 * Never fails: recording must not harm what is measured.
 */
export class Apiv2MetricsSink implements MetricSink {
  /**
   * Can be set from outside, as getSinkSingleton does if a sink has none. It is read anew for each
   * publication.
   */
  clientFactory: ClientFactory;
  readonly #clock: Clock;
  readonly #executor: Executor;
  readonly #randomEngine: () => number;
  readonly #databaseFactory: () => Promise<SpanStore | undefined>;
  readonly #platformDetector: PlatformDetector;
  readonly #exceptionReporter: ExceptionReporter;
  readonly #originKind: string;
  readonly #events: SinkEvents;
  readonly #cache: PageStorage | undefined;
  readonly #originIdentifier: string;

  /**
   * Both buffers and the counts are replaced, not emptied, when a flush takes them over.
   */
  #bufferedSpans: MetricSpan[] = [];
  #bufferedSetSpans: HashedSetSpan[] = [];
  #instrumentation = Instrumentation.empty();
  /**
   * Grows only, with names from spans and from configurations. A name that lacks a configuration
   * makes the next publication ask for one.
   */
  readonly #knownNamespaces = new Set<string>();
  /**
   * Undefined until the first configuration has arrived; nothing can be sent before.
   */
  #spanGroupFilter: SpanGroupFilter | undefined;
  #database: Promise<SpanStore | undefined> | undefined;
  /**
   * Stays true once set: from then on spans are neither counted nor buffered.
   */
  #initializationFailed = false;

  /** The start or the latest publication. Never rejects. */
  #currentRequest: Promise<void>;
  /** What begins when `#currentRequest` has settled. */
  #nextRequest: Promise<void> | undefined;
  /**
   * Undefined if the interval is 0 or not known yet. The object also serves as a mark: a callback
   * that finds another one here knows that it has been replaced.
   */
  #publishTimer: { seconds: number } | undefined;
  /**
   * Present during a pause. Only its identity matters, see `#updateBlackoutCallback`.
   */
  #blackout: object | undefined;

  constructor(
    clientFactory: ClientFactory,
    clock: Clock,
    initializer: Initializer,
    cacheFactory: CacheFactory,
    executor: Executor,
    randomEngine: () => number,
    databaseFactory: () => Promise<SpanStore | undefined>,
    platformDetector: PlatformDetector,
    exceptionReporter: ExceptionReporter,
    originKind: string,
    identifierFactory: () => string,
    eventEmitter: SinkEvents = { emit() {} },
  ) {
    this.clientFactory = clientFactory;
    this.#clock = clock;
    this.#executor = executor;
    this.#randomEngine = randomEngine;
    this.#databaseFactory = databaseFactory;
    this.#platformDetector = platformDetector;
    this.#exceptionReporter = exceptionReporter;
    this.#originKind = originKind;
    this.#events = eventEmitter;
    this.#cache = cacheFactory();
    this.#originIdentifier = getOriginId(this.#cache, identifierFactory);
    // Must come last: the start runs at once up to its first await and reads the cache and the id
    // set above.
    this.#currentRequest = this.#start(initializer);
  }

  getOriginId(): string {
    return this.#originIdentifier;
  }

  /** A copy of what was counted since the spans were last stored. */
  cloneInstrumentation(): Instrumentation {
    return structuredClone(this.#instrumentation);
  }

  recordSpan(span: MetricSpan): void {
    if (this.#initializationFailed) return;
    const { namespace, samples } = span;
    const counts = this.#instrumentation;
    // Spans about the sink itself are not counted. Otherwise each report would give rise to new
    // counts, and these to another report, without end where the interval is 0.
    if (namespace !== SELF_INSTRUMENTATION_NAMESPACE) {
      counts.submittedSpans++;
      const counted = this.#countedNamespace(namespace);
      Instrumentation.incrementSubmittedSamples(counts, counted, samples.length);
    }
    // Noted even if the span is dropped below, so that the cloud still learns of the namespace.
    this.#knownNamespaces.add(namespace);
    if (this.#bufferedSpans.length < BUFFERED_SPANS_MAX) {
      this.#bufferedSpans.push(span);
    } else {
      warnOfOverflow('bufferedSpans');
      // The span was counted as submitted above, too: of 5,001 spans in a full wait, 5,001 are
      // submitted and 1 is overflow.
      counts.overflowSpans++;
      counts.overflowSamples += samples.length;
    }
    this.#maybeScheduleNextRequest();
  }

  recordSetSpan(span: MetricSetSpan): void {
    if (this.#initializationFailed) return;
    const { namespace } = span;
    if (namespace !== SELF_INSTRUMENTATION_NAMESPACE) {
      const counted = this.#countedNamespace(namespace);
      Instrumentation.incrementSetObservations(this.#instrumentation, counted, 1);
    }
    this.#knownNamespaces.add(namespace);
    if (this.#bufferedSetSpans.length < BUFFERED_SPANS_MAX) {
      this.#bufferedSetSpans.push({ ...span, samples: [hash(span.value)] });
    } else {
      warnOfOverflow('bufferedSetSpans');
    }
    this.#maybeScheduleNextRequest();
  }

  /**
   * Before the first configuration there is no filter, so a span of 'search' counts as
   * 'UNCONFIGURED'; once 'search' is configured, it counts under its own name.
   */
  #countedNamespace(namespace: string): string {
    return this.#spanGroupFilter?.getConfiguredNamespaces().has(namespace)
      ? namespace
      : unconfigured;
  }

  /**
   * An initializer that throws and one that gives no configuration end alike, in a failed sink.
   * The promise resolves in both cases, as flushes are chained to it without a handler for errors.
   */
  async #start(initializer: Initializer): Promise<void> {
    try {
      const { config, state } = await initializer(this.#cache, this.#originIdentifier);
      if (config) {
        this.#updateConfiguration(config, state);
        this.#events.emit('initialized');
        return;
      }
    } catch (err) {
      this.#report(err);
    }
    this.#initializationFailed = true;
  }

  #updateConfiguration(response: RecordResponse, state: FilterState): void {
    // An answer without an interval keeps the one of the running timer; if none runs, 60 seconds
    // apply. An answer that names no pause means none.
    const {
      reporting_configs = [],
      max_scopes_per_request,
      publication_interval_seconds = this.#publishTimer?.seconds ??
        defaultPublicationIntervalSeconds,
      stop_publication_for_seconds = 0,
    } = response;
    for (const { metric_namespace } of reporting_configs) {
      this.#knownNamespaces.add(metric_namespace);
    }
    this.#updateBlackoutCallback(stop_publication_for_seconds);
    this.#updatePublishTimer(publication_interval_seconds);
    const namespaces = makeNamespaceMap(reporting_configs, state);
    // The first configuration makes the filter; later ones extend it, so the filter goes on with
    // what it already holds.
    this.#spanGroupFilter =
      this.#spanGroupFilter?.extend(max_scopes_per_request, namespaces) ??
      new SpanGroupFilter(
        state.filterID,
        this.#randomEngine,
        this.#clock,
        max_scopes_per_request,
        namespaces,
      );
    // Writes the interval that is in effect, even if the answer left it out.
    if (this.#cache) {
      writeConfiguration(this.#cache, { ...response, publication_interval_seconds }, state);
    }
  }

  /**
   * The latest answer decides: a new pause replaces the old one, and 0 ends it.
   */
  #updateBlackoutCallback(seconds: number): void {
    this.#blackout = undefined;
    if (seconds === 0) return;
    const blackout = {};
    this.#blackout = blackout;
    this.#events.emit('publicationPaused');
    this.#executor.executeEvery({ value: seconds, unit: TimeUnit.SECONDS }, () => {
      // If a pause of 30 seconds is replaced by one of 60, the timer of the first still fires, but
      // finds another object and must not end the second.
      if (this.#blackout === blackout) {
        this.#blackout = undefined;
        this.#events.emit('publicationResumed');
      }
      // False ends the timer, so a pause ends once.
      return false;
    });
  }

  #updatePublishTimer(seconds: number): void {
    // An answer that repeats the interval must not start the period over, or add a second timer to
    // the running one.
    if (seconds === this.#publishTimer?.seconds) return;
    const timer = seconds === 0 ? undefined : { seconds };
    this.#publishTimer = timer;
    if (!timer) return;
    this.#executor.executeEvery({ value: seconds, unit: TimeUnit.SECONDS }, () => {
      // Nobody cancels a replaced timer; it ends itself here when it next fires.
      if (this.#publishTimer !== timer) return false;
      // Waits for the start or the publication that is under way. The promise never rejects, so
      // the chain can't break here.
      this.#nextRequest = this.#currentRequest.then(() => this.#publishIfDue(seconds));
      return true;
    });
  }

  /** Of all pages that are open, one publishes in each period. */
  async #publishIfDue(periodSeconds: number): Promise<void> {
    // Cleared before the first await, so that spans recorded from now on can schedule a flush of
    // their own.
    this.#nextRequest = undefined;
    const now = wholeSeconds();
    try {
      const store = await this.#getDB();
      // The check and the new time belong to one step in the shared store. A page that gets false
      // does nothing until its timer fires again; its spans are in the store for the page that
      // publishes.
      if (await store?.checkAndSetPublishTime(now, periodSeconds)) {
        // Kept rather than awaited: flushes that are scheduled from now on line up behind this
        // publication.
        this.#currentRequest = this.#send();
      }
    } catch (err) {
      this.#report(err);
    }
  }

  /**
   * At most one flush is scheduled this way at a time. A hundred spans recorded in a row start one
   * flush, which finds all of them in the buffer.
   */
  #maybeScheduleNextRequest(): void {
    this.#nextRequest ??= this.#currentRequest.then(() => this.#flush());
  }

  async #flush(): Promise<void> {
    if (this.#initializationFailed) return;
    const store = await this.#getDB();
    if (!store) return;
    // No await may come between here and the three fresh values below. Spans that arrive while the
    // store is writing then go into the new buffers, and are neither lost nor stored twice.
    const spans = this.#bufferedSpans;
    const setSpans = this.#bufferedSetSpans;
    const counts = this.#instrumentation;
    this.#bufferedSpans = [];
    this.#bufferedSetSpans = [];
    this.#instrumentation = Instrumentation.empty();
    try {
      await Promise.all([
        store.storeIncomingSpans(spans),
        store.storeIncomingSetSpans(setSpans),
        store.storeInstrumentation(counts),
      ]);
    } catch (err) {
      // Goes on after a failure, so that the next flush can still be scheduled.
      this.#report(err);
    }
    // Without a timer each flush publishes. This has to be set before another flush is scheduled
    // below, which would otherwise not wait for this publication.
    if (!this.#publishTimer) this.#currentRequest = this.#send();
    this.#nextRequest = undefined;
    // What came meanwhile would otherwise wait for the next metric, or be lost with the page.
    if (this.#bufferedSpans.length + this.#bufferedSetSpans.length > 0) {
      this.#maybeScheduleNextRequest();
    }
  }

  /** Asks until there is a store, and keeps it. */
  #getDB(): Promise<SpanStore | undefined> {
    // Callers that come while the store is being opened share one promise, so it is opened once.
    this.#database ??= this.#openDatabase();
    return this.#database;
  }

  async #openDatabase(): Promise<SpanStore | undefined> {
    try {
      const store = await this.#databaseFactory();
      if (store) return store;
    } catch (err) {
      this.#report(err);
    }
    // Forgets the vain attempt, so that the next call tries again.
    this.#database = undefined;
    return undefined;
  }

  async #send(): Promise<void> {
    // The spans are already in the store by now. A denied publication leaves them there, and a
    // later one takes them along.
    if (this.#blackout) {
      this.#events.emit('publish', PublishType.DENIED);
      return;
    }
    const store = await this.#getDB();
    const filter = this.#spanGroupFilter;
    if (!store || !filter) return;
    try {
      const browserTags = { browser: this.#platformDetector.detectBrowser() };
      const uncounted = [SELF_INSTRUMENTATION_NAMESPACE];
      const now = wholeSeconds();
      const partition = await filter.partitionAndSerializeSpans(store, browserTags, now, uncounted);
      const counts = await this.#publish(partition, store, filter, browserTags);
      // Stores what this publication could not report yet, for the next one. The event follows
      // last, and comes even if there was nothing to send.
      await store.storeInstrumentation(counts);
      this.#events.emit('publish', PublishType.ALLOWED);
    } catch (err) {
      this.#report(err);
    }
  }

  /** Gives the counts that are left to report. */
  async #publish(
    partition: Partition,
    store: SpanStore,
    filter: SpanGroupFilter,
    browserTags: { browser: string },
  ): Promise<Instrumentation> {
    const { scopes, storedNamespaces } = partition;
    // The store may hold spans of other pages, whose names this page has never seen, and this page
    // may know names without stored spans. Both belong in the request, so they are joined in the
    // partition's own set.
    for (const namespace of this.#knownNamespaces) storedNamespaces.add(namespace);
    const configured = filter.getConfiguredNamespaces();
    // One name without a configuration is enough for a request, even with no scopes to send: if
    // 'search' is new, the cloud is asked about it while its spans wait.
    const lacksConfiguration = [...storedNamespaces].some(
      (namespace) => !configured.has(namespace),
    );
    // Ends the cycle where the interval is 0: once the sink's own metrics are out and nothing is
    // left to send or ask, no further request follows.
    if (scopes.length === 0 && !lacksConfiguration) return countRetained(partition);
    // If the counts can't be read the metrics go out all the same, with empty counts.
    const heldCounts = await store.loadInstrumentation(Instrumentation.empty()).catch((err) => {
      this.#report(err);
      return Instrumentation.empty();
    });
    // The reporter given here writes to this very sink, so metrics about a publication can take
    // the same way through buffer and store as others, and go out with a later one.
    const { response, counts } = await publish(partition, heldCounts, browserTags, {
      clientFactory: this.clientFactory,
      clock: this.#clock,
      platformDetector: this.#platformDetector,
      exceptionReporter: this.#exceptionReporter,
      originId: this.#originIdentifier,
      originKind: this.#originKind,
      selfReporter: MetricsReporterImpl.root(this, this.#clock, this.#originIdentifier),
    });
    // There is no answer if the request failed; interval, pause and filter then stay as they are.
    if (response) this.#updateConfiguration(response, filter.getState());
    return counts;
  }

  /**
   * Errors of the background work end here instead of reaching the code that records.
   */
  #report(err: unknown): void {
    const tags = [exceptionTag];
    this.#exceptionReporter.reportException({ err, tags, severity: 'operational' });
  }
}

function warnOfOverflow(buffer: string): void {
  console.warn(
    `${buffer} hit limit of BUFFERED_SPANS_MAX (${BUFFERED_SPANS_MAX}), dropping incoming until buffer is below limit`,
  );
}

/**
 * Rounds down, in the unit of the publication period: 1,999 ms give 1.
 */
function wholeSeconds(): number {
  return Math.floor(Date.now() / 1000);
}
