import type { Observable } from 'rxjs';

/** Something that a user did or saw, named in snake_case: the class "stacks", "click", "add_item". */
export interface QepEvent {
  class: string;
  action: string;
  object: string;
  /** Properties by their names in camelCase. */
  properties?: Record<string, unknown>;
}

export interface LocalQepEvent extends QepEvent {
  eventId: string;
  /** Milliseconds since the epoch. */
  time: number;
}

/** Sends product events to the cloud. Every page offers it; other processes hand theirs to one. */
export interface ProductLoggingService {
  /**
   * Resolves when a reload can't lose the event any more, with the event as it is sent; with nothing
   * when its ids are broken and it was dropped. With `flush` it is sent at once.
   */
  reportQepEvent(
    event: QepEvent,
    flush?: boolean,
    preAuth?: boolean,
  ): Promise<QepEvent | undefined>;
  /** Reports what happens before somebody has signed in. */
  reportPreAuthQepEvent(event: QepEvent): Promise<QepEvent | undefined>;
  /** Reports several events in this order. With `flush` they are sent at once. */
  batchReportQepEvents(events: readonly QepEvent[], flush?: boolean): Promise<void>;

  // The log of the page for developers, newest first.
  /** Adds events that are not to be sent. */
  batchLogLocalEvents(events: readonly QepEvent[]): void;
  getLocalEvents(): LocalQepEvent[];
  /** The log after each change. */
  localEventsObservable(): Observable<LocalQepEvent[]>;
  clearLocalEventLog(): void;
  copyToClipboard(text: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'product-logging': ProductLoggingService;
  }
}
