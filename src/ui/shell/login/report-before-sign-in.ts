import { withActionSurface } from '#analytics/events/report-event.ts';
import { getp } from '#mesh/services.ts';

/** Tells of a step of somebody whom nobody knows yet. */
export function reportBeforeSignIn(action: string, object: string): void {
  const properties = withActionSurface({ featureLine: 'onboarding' });
  getp('product-logging')
    .reportPreAuthQepEvent({ class: 'vesk', action, object, properties })
    .catch(() => {});
}
