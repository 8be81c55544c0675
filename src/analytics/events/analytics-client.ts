import { _generateCallerID } from './caller-id.ts';
import type { EventIdentity, PersistentFields } from './event-entries.ts';
import { type AnalyticsEvent, getEventName, isQuenmarExposureEvent } from './event-record.ts';
import { type PipelineReporter, QepPipelineMetrics } from './pipeline-metrics.ts';
import { Logger, type LoggerConfigs, type LogOptions } from './queueing-logger.ts';
import { reportException, SEVERITY } from './report-exception.ts';
import { logEventsPath, type Transport } from './transport.ts';

export interface AnalyticsClientParameters {
  transport: Transport;
  metricsReporter: PipelineReporter;
  /** Of the queue on disk. Pages that are open at the same time need different ones. */
  queueName: string;
  /** Of the web host whose requests are measured, for pages that send their events there. */
  webOrigin?: string | undefined;
}

export interface LogEventOptions extends LogOptions {
  /** The user whose event it is, unless the client has an identity already. */
  userId?: string | undefined;
}

export interface PartialPersistentFields {
  application?: Partial<PersistentFields['application']>;
  identity?: EventIdentity;
}

const defaultProductName = 'core_havlund';

/** Takes what users do, with what is known of them, and sees to it that the cloud learns of it. */
export class AnalyticsClient {
  readonly #logger: Logger;
  readonly #metrics: QepPipelineMetrics;
  #persistentFields: PersistentFields = defaultFields();

  constructor({ transport, metricsReporter, queueName, webOrigin }: AnalyticsClientParameters) {
    this.#metrics = new QepPipelineMetrics(metricsReporter);
    this.#logger = new Logger({ transport, metricsReporter: this.#metrics, queueName });
    if (webOrigin) this.#measureRequests(webOrigin + logEventsPath);
  }

  getPersistentFields(): PersistentFields {
    return this.#persistentFields;
  }

  setPersistentFields({ application, identity }: PartialPersistentFields): void {
    const current = this.#persistentFields;
    this.#persistentFields = {
      application: { ...current.application, ...application },
      ...((current.identity || identity) && { identity: { ...current.identity, ...identity } }),
    };
  }

  resetPersistentFields(): void {
    this.#persistentFields = defaultFields();
  }

  getSessionInfo(): ReturnType<Logger['peekSession']> {
    return this.#logger.peekSession();
  }

  updateConfigs(configs: Partial<LoggerConfigs>): void {
    this.#logger.updateConfigs(configs);
  }

  /** Resolves when nothing can lose the event any more. Never fails. */
  async logEvent(
    event: AnalyticsEvent,
    options: LogEventOptions = {},
    productName?: string,
    withCaller = false,
  ): Promise<void> {
    if (!isQuenmarExposureEvent(event)) {
      this.#countEvent(event, withCaller ? { caller: _generateCallerID() } : undefined);
    }
    const { application, identity } = this.#persistentFields;
    const { userId, onFailedToSendEvent } = options;
    const fields: PersistentFields = {
      application: { productName: productName ?? application.productName },
      ...(identity ? { identity } : userId && { identity: { userId } }),
    };
    const onFailed = (willBeRetried: boolean) => {
      if (!willBeRetried) this.#metrics.recordPermanentlyFailedEvent();
      onFailedToSendEvent?.(willBeRetried);
    };
    await this.#logger.add(event, { ...options, onFailedToSendEvent: onFailed }, fields);
  }

  /** Tells that the user has met a feature flag. */
  logExposureEvent(
    feature: string,
    variant: string,
    populationId: string,
    identityGid: string,
    metadataJson: string,
  ): Promise<void> {
    return this.logEvent({
      '.tag': 'quenmar_exposure_event',
      feature,
      experiment_variant: variant,
      population_id: populationId,
      identity_gid: identityGid,
      quenmar_metadata_json: metadataJson,
    });
  }

  /** A name that no metric can have must not cost the event. */
  #countEvent(event: AnalyticsEvent, tags?: { caller: string }): void {
    try {
      this.#metrics.recordEventStats(getEventName(event) ?? 'unknown', 'qep', tags);
    } catch (err) {
      reportException({ err, severity: SEVERITY.NONCRITICAL });
    }
  }

  #measureRequests(address: string): void {
    const attempt = (action: () => void) => {
      try {
        action();
      } catch (err) {
        reportException({
          err,
          tags: ['web_analytics_client'],
          severity: SEVERITY.NONCRITICAL,
        });
      }
    };
    attempt(() => {
      const observer = new PerformanceObserver((list) =>
        attempt(() => {
          for (const entry of list.getEntriesByName(address)) {
            if (entry instanceof PerformanceResourceTiming) this.#metrics.recordPerformance(entry);
          }
        }),
      );
      observer.observe({ type: 'resource' });
    });
  }
}

function defaultFields(): PersistentFields {
  return { application: { productName: defaultProductName } };
}
