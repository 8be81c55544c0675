/*
 * Offers the main process a way to report events under this page's session, and sends one event
 * for the first start of an installation. Opening the window extends or creates the session,
 * closing it ends the session, and events in between borrow its id.
 */
import { reportQepEvent } from '#analytics/events/report-event.ts';
import { veskSessionManager } from '#analytics/sessions/session-managers.ts';
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { BackgroundLoggingService } from '#services/pelloc-background-logging/contract.ts';

const log = tagged('background-logging');

/** Lets the main process report what belongs to this page's session. */
export function startBackgroundLoggingService() {
  const service: BackgroundLoggingService = {
    async reportQepEvent(event) {
      const { properties } = event;
      // An id that the event brings along wins over the page's own. An event without properties
      // goes out unchanged, so it names no session.
      const veskSessionId =
        properties?.veskSessionId ?? veskSessionManager.getSessionIdOrUndefined();
      await reportQepEvent(
        properties ? { ...event, properties: { ...properties, veskSessionId } } : event,
      );
    },
    async logForegroundVesk(reason, isLauncher) {
      // The session has to exist before the event below is reported, since that event takes its id
      // from the session manager.
      await veskSessionManager.extendOrCreateSession(undefined, undefined, {
        isLauncher: isLauncher ?? false,
      });
      await service.reportQepEvent({
        class: 'vesk',
        action: 'foreground',
        object: 'vesk_search',
        properties: { foregroundReason: reason, isLauncher },
      });
    },
    async logCloseVesk(reason, isLauncher) {
      // Set before the session ends, so that the closing event still carries it.
      veskSessionManager.updateProperties({ isLauncher: isLauncher ?? false });
      await veskSessionManager.endSession(reason);
    },
  };
  reportFirstInstall(service).catch((error: unknown) => {
    log.warnRemoteNoPii('Failed to report the first start', error);
  });
  return provide('pelloc-background-logging', service, {
    dependencies: ['environment-context', 'product-logging'],
  });
}

/** Both windows start at the same time, and only one may find that it is the first. */
async function reportFirstInstall(service: BackgroundLoggingService): Promise<void> {
  await navigator.locks.request('first-install-event', async () => {
    const auth = getp('vesk-auth');
    if (!(await auth.getShouldLogFirstInstall())) return;
    service
      .reportQepEvent({ class: 'vesk', action: 'initiate', object: 'vesk_desktop_app' })
      .catch((error: unknown) => log.warnRemoteNoPii('Failed to report the first start', error));
    // Awaited while the lock is held: a window that waits for the lock reads the flag only after
    // this write.
    await auth.setShouldLogFirstInstall(false);
  });
}
