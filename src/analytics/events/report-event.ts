import { getp } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { veskSessionManager } from '../sessions/session-managers.ts';
import { actionSurface } from './action-surface.ts';
import { currentRoutePath } from './normalize-route.ts';

/** Tells what the user did, and where. For pages. Nobody waits for it, and it never fails. */
export function reportQepEvent(
  event: QepEvent,
  extraProperties: Readonly<Record<string, unknown>> = {},
): void {
  const veskSessionId = veskSessionManager.getSessionIdOrUndefined();
  if (!veskSessionId && hasCrashReporterClient()) {
    const name = `${event.action}.${event.object}`;
    crashReporterClient.captureMessage(`${name} is missing veskSessionId universal property`);
  }
  const properties = {
    ...extraProperties,
    ...(veskSessionId && { veskSessionId }),
    ...withActionSurface(event.properties),
  };
  reportPlainQepEvent({ ...event, properties });
}

/** The same for events that say themselves where they happened: it adds nothing. */
export function reportPlainQepEvent(event: QepEvent): void {
  getp('product-logging')
    .reportQepEvent(event)
    .catch(() => {});
}

/** Adds the part of the product that is open, unless the properties name one. */
export function withActionSurface(
  properties: Readonly<Record<string, unknown>> = {},
): Record<string, unknown> {
  const surface = actionSurface(currentRoutePath());
  return {
    ...properties,
    veskActionSurface: properties.veskActionSurface || surface,
    actionSurface: properties.actionSurface || surface,
  };
}
