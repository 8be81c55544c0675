/**
 * Turns figures about the delivery of events into metrics that share one namespace, through a
 * reporter that is passed in. Counts go through #count and the figures of a finished request
 * through #measure, which ask the reporter for a metric on each call; only the stats of the queue
 * size are created once and kept. Logger calls this around each request: attempt and events first,
 * then success or failure.
 */
type Tags = Readonly<Record<string, string>>;
type MetricId = { ns: string; name: string };

/** What measures: a reporter of the page's client metrics. */
export interface PipelineReporter {
  createStats(metric: MetricId, tags?: Tags): { record(value: number): void };
  createCounter(metric: MetricId, tags?: Tags): { increment(by?: number): void; record(): void };
  createTimer(metric: MetricId, tags?: Tags): { record(): void };
}

/** How well the events themselves get through. */
export class QepPipelineMetrics {
  readonly #reporter: PipelineReporter;
  readonly #queueSize;

  constructor(reporter: PipelineReporter) {
    this.#reporter = reporter;
    this.#queueSize = reporter.createStats(metric('qep/web/events/queued'));
  }

  recordQueueSize(size: number): void {
    this.#queueSize.record(size);
  }

  recordEventsDropped(count: number, tags?: Tags): void {
    this.#count('qep/web/events/dropped', count, tags);
  }

  recordEventsSent(count: number, tags?: Tags): void {
    this.#count('qep/web/events/sent', count, tags);
  }

  /**
   * Counts the events of each attempt, so a batch of 40 that gets through at the second try adds
   * 80 here but 40 to the events sent.
   */
  recordRequestsEvents(count: number, tags?: Tags): void {
    this.#count('qep/web/requests/events', count, tags);
  }

  recordRequestsSuccess(count: number, tags?: Tags): void {
    this.#count('qep/web/requests/success', count, tags);
  }

  recordRequestsAttempts(count: number, tags?: Tags): void {
    this.#count('qep/web/requests/attempts', count, tags);
  }

  recordRequestsFailed(count: number, tags?: Tags): void {
    this.#count('qep/web/requests/failure', count, tags);
  }

  /** Runs from now until it is recorded. */
  createSendEventsTimer(tags?: Tags): { record(): void } {
    return this.#reporter.createTimer(metric('analytics-client-logger/events/send-timer'), tags);
  }

  /**
   * Origin and name become part of the metric's name, so each pair is a metric of its own: "web"
   * and "click" count under "analytics-client-event/web/click".
   */
  recordEventStats(eventName: string, origin: string, tags?: Tags): void {
    this.#count(`analytics-client-event/${origin}/${eventName}`, 1, tags);
  }

  recordPermanentlyFailedEvent(): void {
    this.#count('qep/web/events/permanently_failed', 1);
  }

  recordPerformance(entry: PerformanceResourceTiming): void {
    const { duration, transferSize, encodedBodySize } = entry;
    // Recorded before the sizes are looked at, so an entry of 120 ms with a transfer size of 0
    // still counts with its latency.
    this.#measure('qep/web/requests/latency', duration);
    // Browsers hide the sizes of other origins behind a 0.
    if (!transferSize || !encodedBodySize) return;
    this.#measure('qep/web/requests/transfer_size', transferSize);
    this.#measure('qep/web/requests/encoded_body_size', encodedBodySize);
  }

  #count(name: string, count: number, tags?: Tags): void {
    // Name and tags differ from call to call, so the counter is asked for here. The amount has to
    // be added before the counter is recorded.
    const counter = this.#reporter.createCounter(metric(name), tags);
    counter.increment(count);
    counter.record();
  }

  #measure(name: string, value: number): void {
    this.#reporter.createStats(metric(name)).record(value);
  }
}

function metric(name: string): MetricId {
  return { ns: 'web_product_analytics_pipeline', name };
}
