import { withActionSurface } from '#analytics/events/report-event.ts';
import { getp } from '#mesh/services.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** Tells of a step of somebody whom nobody knows yet. */
export function reportBeforeSignIn(event: QepEvent): void {
  const properties = withActionSurface({ featureLine: 'onboarding', ...event.properties });
  getp('product-logging')
    .reportPreAuthQepEvent({ ...event, properties })
    .catch(() => {});
}

export function loginSelectEvent(properties: Record<string, unknown>): QepEvent {
  return { class: 'vesk', action: 'select', object: 'vesk_login', properties };
}
