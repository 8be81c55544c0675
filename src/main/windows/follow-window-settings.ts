/*
 * Passes changes of the user's settings, and of one feature flag, on to the window manager.
 * Settings are compared with the last known values, so only those that differ cause a call. The
 * flag comes by a stream of its own and is passed on at each value.
 */
import { get } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { listenForFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Settings } from '#services/settings/contract.ts';
import type { WindowManager } from './window-manager.ts';

/** What the user can change about the windows while they are open. */
const windowSettings = [
  'enableDarkMode',
  'isDevTools',
  'devToolsDocked',
  'appToNearestWindow',
] as const;

/**
 * Derived from the list above, so a key added there widens this type as well.
 */
type WindowSettings = Pick<Settings, (typeof windowSettings)[number]>;

const log = tagged('service/window');

/** Keeps the windows as the user's settings say, beginning with those that they were made with. */
export function followWindowSettings(manager: WindowManager, initial: WindowSettings): void {
  // The windows already have these values, so a first message that repeats them changes nothing.
  let known = initial;
  const update = (current: WindowSettings) => {
    const changed = windowSettings.filter((key) => current[key] !== known[key]);
    // Replaced as a whole before the changes are applied, so the next message is compared with
    // this one even if a setter throws.
    known = current;
    for (const key of changed) {
      log.infoRemoteNoPii(`${key} setting changed`);
      switch (key) {
        case 'enableDarkMode':
          manager.setTheme(current.enableDarkMode);
          break;
        case 'isDevTools':
          manager.setDevToolsActive(Boolean(current.isDevTools));
          break;
        case 'devToolsDocked':
          manager.setDevToolsDocking(Boolean(current.devToolsDocked));
          break;
        case 'appToNearestWindow':
          manager.followsCursor = Boolean(current.appToNearestWindow);
          break;
        default:
          // A key in the list without a case of its own fails to compile here.
          key satisfies never;
      }
    }
  };
  followStream(() => get('settings').listen(windowSettings)).subscribe({ next: update, error });

  followStream(() => listenForFeatureValue('vesk_2026_01_05_desktop_idle_reset')).subscribe({
    next: (value) => manager.setPersistentInactivityResetEnabled(isFeatureOn(value)),
    error,
  });
}

/**
 * Serves both streams. It only reports, so the windows keep the values they had last.
 */
function error(thrown: unknown): void {
  reportLogOnlyError(ensureErrorObject(thrown), 'Windows no longer follow the settings');
}
