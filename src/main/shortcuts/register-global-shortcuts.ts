import { Subscription } from 'rxjs';
import type { HostShortcuts } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import { defaultShortcuts } from '#runtime/default-shortcuts.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';
import { whenMainPageListens } from '../bridge/bridged-windows.ts';

type ShortcutSetting = keyof typeof defaultShortcuts;

const shortcutSettings = ['appShortcut', 'persistentAppShortcut'] as const;

const windowsByShortcut: Record<ShortcutSetting, WindowName> = {
  appShortcut: 'pelloc-launcher',
  persistentAppShortcut: 'pelloc-persistent',
};

const logNames: Record<ShortcutSetting, string> = {
  appShortcut: 'globalShortcut',
  persistentAppShortcut: 'persistentAppShortcut',
};

const logger = tagged('global-shortcuts');

/**
 * The keys that call up the windows from anywhere. They follow the settings, and rest while the user
 * records other keys in our window. Resolves once they work; ends with the subscription.
 */
export async function registerGlobalShortcuts(shortcuts: HostShortcuts): Promise<Subscription> {
  logger.info('starting global keyboard shortcut management');
  const settings = getp('settings');
  const current = { ...defaultShortcuts } as Record<ShortcutSetting, string>;
  let isSuspended = false;

  const register = async (setting: ShortcutSetting, occasion: string): Promise<boolean> => {
    const accelerator = current[setting];
    const result = await shortcuts.register(accelerator, () => bringUp(setting));
    if (result === 'invalid' && accelerator !== defaultShortcuts[setting]) {
      // Another version or somebody's own hand has written it: no keyboard could ever press that.
      logger.warn(`${occasion}; ${logNames[setting]} names no keys`);
      current[setting] = defaultShortcuts[setting];
      await settings.set(setting, current[setting]);
      return register(setting, occasion);
    }
    const isMissing = result === 'not on this keyboard';
    const isRefused = result === 'taken' || isMissing;
    logger.info(`${occasion}; ${logNames[setting]} set to ${accelerator}`);
    if (isRefused) {
      // At a start no page could show it yet.
      void whenMainPageListens().then(() =>
        reportNonFatalError(
          new Error(`A global shortcut is ${result}`),
          t(isMissing ? 'shortcut_not_on_keyboard' : 'shortcut_unavailable', {
            shortcut: accelerator,
          }),
        ),
      );
    }
    return !isRefused;
  };
  const registerAll = async (occasion: string) => {
    for (const setting of shortcutSettings) {
      shortcuts.unregister(current[setting]);
      await register(setting, occasion);
    }
  };
  const unregisterAll = () => {
    for (const keys of Object.values(current)) shortcuts.unregister(keys);
  };

  for (const setting of shortcutSettings) {
    const stored = await settings.get(setting);
    current[setting] = stored || defaultShortcuts[setting];
    if (!stored) await settings.set(setting, current[setting]);
  }
  // It may be left from a run that ended while keys were recorded.
  await settings.set('disableGlobalShortcut', false);
  await registerAll('init');

  const change = async (setting: ShortcutSetting, stored: string) => {
    const next = stored || defaultShortcuts[setting];
    const former = current[setting];
    logger.debug(`settingsListener(['${setting}']): was ${former}, updating to ${next}`);
    if (!stored) await settings.set(setting, next);
    if (next === former) return;
    current[setting] = next;
    if (!(await register(setting, 'settings change'))) {
      // Another program has them, or this keyboard doesn't: the former ones go on.
      shortcuts.unregister(next);
      current[setting] = former;
      await settings.set(setting, former);
      return;
    }
    // Users who swap the two shortcuts give the second its keys before the first has let them go.
    const heir = shortcutSettings.find((other) => current[other] === former);
    if (heir) await register(heir, 'settings change');
    else shortcuts.unregister(former);
  };
  const suspend = async (isRecording: boolean) => {
    if (isRecording) {
      isSuspended = true;
      unregisterAll();
      logger.info('unregistering global shortcut: entering onboarding screen');
    } else if (isSuspended) {
      isSuspended = false;
      await registerAll('leaving onboarding screen');
    }
  };

  // One after the other: two changes at once would register what the other has just ended.
  let changes: Promise<unknown> = Promise.resolve();
  const enqueue = (step: () => Promise<unknown>) => {
    changes = changes.then(step).catch((error: unknown) => {
      logger.errorRemoteNoPii('The global shortcuts could not follow', error);
    });
  };
  const subscription = new Subscription();
  subscription.add(
    followStream(() =>
      get('settings').listenForSettings([
        'appShortcut',
        'persistentAppShortcut',
        'disableGlobalShortcut',
      ]),
    ).subscribe(({ appShortcut, persistentAppShortcut, disableGlobalShortcut }) => {
      if (appShortcut !== undefined) enqueue(() => change('appShortcut', appShortcut));
      if (persistentAppShortcut !== undefined) {
        enqueue(() => change('persistentAppShortcut', persistentAppShortcut));
      }
      if (disableGlobalShortcut !== undefined) enqueue(() => suspend(disableGlobalShortcut));
    }),
  );
  subscription.add(
    followStream(() => get('pelloc-window').listenForFocus('pelloc-persistent')).subscribe(
      (focus) => {
        enqueue(async () => {
          if (!isSuspended) return;
          if (focus === 'blur') return registerAll('onboarding screen is blurred');
          unregisterAll();
          logger.info('unregistering global shortcuts: onboarding screen is focus');
        });
      },
    ),
  );
  subscription.add(() => shortcuts.unregisterAll());
  return subscription;
}

/** Pressed again, the keys put the window away. A main window behind others comes to the front. */
async function bringUp(setting: ShortcutSetting): Promise<void> {
  const windows = getp('pelloc-window');
  const name = windowsByShortcut[setting];
  try {
    // The launcher is never behind others. On a busy machine we hear late that it has the focus: who
    // presses twice would be left with it.
    const isInactive =
      name === 'pelloc-persistent' && (await windows.getActivityState(name)) === 'inactive';
    await (isInactive ? windows.show : windows.toggleVisibility)(name, 'open_shortcut');
  } catch (error) {
    logger.errorRemoteNoPii('A shortcut failed', error);
  }
}
