import type { WindowName } from '#services/pelloc-window/contract.ts';
import type { Settings } from '#services/settings/contract.ts';
import { launcherArgument } from '../bridge/channels.ts';

/** The window that a start of the application shows. None after a login or an update in silence. */
export function chooseFirstWindow(
  settings: Pick<
    Settings,
    'hideAppOnStartup' | 'hideAppOnStartupBecauseJustUpdated' | 'forceOpenAppOnNextStartup'
  >,
  start: { arguments: readonly string[]; wasOpenedAsHidden: boolean },
): WindowName | undefined {
  if (start.arguments.includes(launcherArgument)) return 'pelloc-launcher';
  if (settings.forceOpenAppOnNextStartup) return 'pelloc-persistent';
  const isSilent =
    settings.hideAppOnStartup ||
    settings.hideAppOnStartupBecauseJustUpdated ||
    start.wasOpenedAsHidden;
  return isSilent ? undefined : 'pelloc-persistent';
}
