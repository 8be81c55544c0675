import { getp } from '#mesh/services.ts';
import { isLauncher, type WindowState } from './window-state.ts';

/** Milliseconds in which a window that comes and goes again counts as having come only. */
export const reportDebounceMs = 1000;

/** Tells product analytics that the user has called a window up. Never fails. */
export async function reportForeground(state: WindowState, reason: string): Promise<void> {
  if (wasJustReported(state)) return;
  state.lastForegroundTime = Date.now();
  const isCounted = reason === 'open_shortcut';
  await Promise.allSettled([
    getp('pelloc-background-logging').logForegroundVesk(reason, isLauncher(state.windowName)),
    isCounted && countShortcutUse(),
  ]);
}

/** Tells it that a window has gone to the background. Never fails. */
export async function reportBackground(state: WindowState, reason: string): Promise<void> {
  if (wasJustReported(state)) return;
  await getp('pelloc-background-logging')
    .logCloseVesk(reason, isLauncher(state.windowName))
    // Without a page there is no session that could end.
    .catch(() => undefined);
}

function wasJustReported({ lastForegroundTime }: WindowState): boolean {
  return lastForegroundTime > 0 && Date.now() - lastForegroundTime < reportDebounceMs;
}

async function countShortcutUse(): Promise<void> {
  const onboarding = getp('onboarding');
  const count = await onboarding.get('launchKeyboardShortcutUseCount');
  await onboarding.set('launchKeyboardShortcutUseCount', count + 1);
}
