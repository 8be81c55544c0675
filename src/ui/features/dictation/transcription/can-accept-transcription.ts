import { firstValueFrom, fromEvent, merge } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { ownWindow } from '#ui/shell/start/window-kind.ts';

const log = tagged('VeskTalk');

/**
 * Waits while the user is at another window, such as a document that they speak about: a recording may end by itself
 * meanwhile, and nobody says it all again. Resolves at once where the page is hidden, and when nobody waits any more.
 */
export async function waitForUser(signal: AbortSignal): Promise<void> {
  if (signal.aborted || document.hidden || document.hasFocus()) return;
  log.info('The transcription waits for the user to come back');
  await firstValueFrom(merge(fromEvent(window, 'focus'), fromEvent(signal, 'abort')));
}

/** Whether the user is still at this window. What was said for another one must not land here. */
export async function canAcceptTranscription(): Promise<boolean> {
  if (document.hidden) {
    log.warn('VeskTalk blocked: document is hidden');
    return false;
  }
  if (!document.hasFocus()) {
    log.warn('VeskTalk blocked: window does not have focus');
    return false;
  }
  if (await isWindowHidden()) {
    log.warn('VeskTalk blocked: platform reports window is not visible');
    return false;
  }
  return true;
}

/** What the desktop says. When it can't tell, the window counts as visible. */
export async function isWindowHidden(): Promise<boolean> {
  if (getEnvironmentContext()?.surface !== 'desktop') return false;
  try {
    return !(await getp('platform-actions').isWindowVisible(ownWindow));
  } catch (error) {
    reportLogOnlyError(
      ensureErrorObject(error),
      'VeskTalk window visibility platform check failed',
    );
    return false;
  }
}
