import { useEffect } from 'react';
import { isRecord } from '#mesh/is-record.ts';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isOstrelHost } from '#runtime/page-host.ts';

const log = tagged('host-load-outcome');

/** Whether a page has shown what it should. */
export interface LoadOutcome {
  isSuccess: boolean;
  /** Such as "stack_render_error". */
  failure_reason?: string;
  failure_detail?: string;
  metadata: Record<string, unknown>;
}

export interface HostLoadOutcomeReporter {
  reportWqxLoadOutcome: (outcome: LoadOutcome) => unknown;
}

/** How to tell the desktop application that shows this page. Null where none does; never fails. */
export async function getHostLoadOutcomeReporter(): Promise<HostLoadOutcomeReporter | null> {
  try {
    if (!isOstrelHost()) return null;
    await Reflect.get(globalThis, 'ostrelInitializationComplete');
    const controller: unknown = Reflect.get(globalThis, 'controller');
    const report = isRecord(controller) && controller.reportWqxLoadOutcome;
    if (typeof report === 'function') return { reportWqxLoadOutcome: report.bind(controller) };
    log.errorRemoteNoPii('reportWqxLoadOutcome not available on controller');
  } catch (error) {
    log.errorRemoteNoPii('Error getting Ostrel outcome logging environment', error);
  }
  return null;
}

/** For pages that another desktop application may show: tells it, once, that the page is there. */
export function useTellHostLoaded(): void {
  useEffect(() => {
    if (!isEmbeddedDesktopExperience()) return;
    getHostLoadOutcomeReporter()
      .then((reporter) => reporter?.reportWqxLoadOutcome({ isSuccess: true, metadata: {} }))
      .catch((error: unknown) => log.errorRemoteNoPii('The host was not told of the page', error));
  }, []);
}
