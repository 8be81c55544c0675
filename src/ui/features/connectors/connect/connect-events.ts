import type { QepEvent } from '#services/product-logging/contract.ts';
import { type ConnectFailureReason, reasonOf } from './connect-error.ts';

/** Goes with every event of an attempt. */
export interface ConnectEventProperties {
  featureLine?: 'assist' | 'onboarding' | 'omnibox' | 'search' | 'settings';
}

export interface ConnectEventOptions {
  eventProps?: ConnectEventProperties;
}

export type ReportEvent = (event: QepEvent) => void;

/** Tells how the attempts to connect one app, or a suite, go. */
export class ConnectReporter {
  readonly #report: ReportEvent;
  readonly #properties: Record<string, unknown>;

  /** @param veskConnectorId a type of connectors, or the id of a suite. */
  constructor(report: ReportEvent, veskConnectorId: string, eventProps?: ConnectEventProperties) {
    this.#report = report;
    this.#properties = { veskConnectorId, ...eventProps };
  }

  started = () => this.#tell('start');
  succeeded = () => this.#tell('success');
  failed = (error: unknown) =>
    this.#tell('failed', { veskConnectAccountFailureReason: reasonOf(error) });

  #tell(
    eventState: 'start' | 'success' | 'failed',
    more?: { veskConnectAccountFailureReason: ConnectFailureReason },
  ): void {
    const properties = { ...this.#properties, eventState, ...more };
    const event = { class: 'vesk', action: 'connect', object: 'account', properties };
    this.#report(event);
  }
}
