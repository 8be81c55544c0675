import { useEffect, useRef } from 'react';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { functionOf, getHostController } from './host-controller.ts';

const log = tagged('host-load-outcome');

/** Whether a page has shown what it should. */
export interface LoadOutcome {
  isSuccess: boolean;
  /** The kind of failure, such as "stack_render_error". */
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
    const controller = await getHostController();
    if (!controller) return null;
    const reportWqxLoadOutcome = functionOf(controller, 'reportWqxLoadOutcome');
    if (reportWqxLoadOutcome) return { reportWqxLoadOutcome };
    log.errorRemoteNoPii('reportWqxLoadOutcome not available on controller');
  } catch (error) {
    log.errorRemoteNoPii('Error getting Ostrel outcome logging environment', error);
  }
  return null;
}

/**
 * For pages that another desktop application may show: tells it, once, that the page is there.
 *
 * @param isReady it shows what it should, and not only where that will stand.
 */
export function useTellHostLoaded(isReady: boolean): void {
  const isTold = useRef(false);
  useEffect(() => {
    if (!isReady || isTold.current) return;
    isTold.current = true;
    tellHost({ isSuccess: true, metadata: {} });
  }, [isReady]);
}

/** For a stack whose page could not be drawn. */
export function tellHostOfBrokenStack(thrown: unknown): void {
  tellHost({
    isSuccess: false,
    failure_reason: 'stack_render_error',
    failure_detail: thrown instanceof Error ? thrown.name : typeof thrown,
    metadata: {},
  });
}

function tellHost(outcome: LoadOutcome): void {
  if (!isEmbeddedDesktopExperience()) return;
  getHostLoadOutcomeReporter()
    .then((reporter) => reporter?.reportWqxLoadOutcome(outcome))
    .catch((error: unknown) => log.errorRemoteNoPii('The host was not told of the page', error));
}
