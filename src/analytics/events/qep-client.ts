import { buildSettings } from '#runtime/build-settings.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { AnalyticsClient, type AnalyticsClientParameters } from './analytics-client.ts';
import { validateQepEvent } from './validate-event.ts';

/** Checks the events of a page and sends them. */
export class QepClient {
  readonly #client: AnalyticsClient | undefined;
  readonly #toCrashReporter: boolean;

  constructor(config: AnalyticsClientParameters, reportValidationErrorsToCrashReporter: boolean) {
    // Events that nobody will ever take are not kept.
    this.#client = buildSettings.cloudOrigin ? new AnalyticsClient(config) : undefined;
    this.#toCrashReporter = reportValidationErrorsToCrashReporter;
  }

  /** Resolves with the event when it is on disk. */
  async reportQepEvent(event: QepEvent, flush = false): Promise<QepEvent> {
    validateQepEvent(event, { toCrashReporter: this.#toCrashReporter });
    await this.#client?.logEvent(event, { flush });
    return event;
  }
}
