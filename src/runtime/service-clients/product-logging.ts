import { getp } from '#mesh/services.ts';
import { batchedIntervalFunc } from '#runtime/batched-interval.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

const log = tagged('product-logging');

const intervalMs = 1000;

const addToBatch = batchedIntervalFunc<QepEvent>((events, flush) => {
  if (events.length === 0 && !flush) return;
  getp('product-logging')
    .batchReportQepEvents(events, flush)
    .catch((error: unknown) => log.warnRemoteNoPii('Failed to hand over product events', error));
}, intervalMs);

/** Tells a page of something that happened in the main process, together with what follows soon. */
export function reportEvent(event: QepEvent): void {
  addToBatch(event);
}

/** Hands over what waits and has the page send it at once. */
export function flushEvents(): void {
  addToBatch(undefined, true);
}
