import { getp } from '#mesh/services.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** Has a page report what happens in the main process, as a part of its session. Without one nobody takes it. */
export function reportPageEvent(event: QepEvent): void {
  getp('pelloc-background-logging')
    .reportQepEvent(event)
    .catch(() => undefined);
}
