import { type Atom, atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { tap } from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { putInForce } from '#runtime/service-clients/put-in-force.ts';
import type { SettingKey, Settings } from '#services/settings/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { followed } from '../followed.ts';
import { storeLocalSettings } from './local-settings.ts';
import { type PageSettingKey, settingsKeys } from './settings-keys.ts';

const log = tagged('settings-store');

/** Undefined until the first settings have arrived. */
const settingsAtom = followed(
  () =>
    get('settings')
      .listenForSettings(settingsKeys)
      .pipe(tap((changes) => 'enableDarkMode' in changes && storeLocalSettings(changes))),
  undefined as Partial<Settings> | undefined,
  (settings, changes: Partial<Settings>) => ({ ...settings, ...changes }),
);

/** One for each setting, so that a component depends only on those it reads. */
const settingAtoms = Object.fromEntries(
  settingsKeys.map((key) => [key, atom((get) => get(settingsAtom)?.[key])]),
) as Record<PageSettingKey, Atom<Settings[PageSettingKey] | undefined>>;

/** For atoms that depend on a setting. Undefined until it has arrived. */
export function settingAtom<Key extends PageSettingKey>(key: Key) {
  return settingAtoms[key] as Atom<Settings[Key] | undefined>;
}

const haveArrivedAtom = atom((get) => get(settingsAtom) !== undefined);

/**
 * The user's settings by name, null until they have arrived. What this window sets comes back to it
 * as to all others.
 */
export function useSettings<Key extends PageSettingKey>(...keys: Key[]) {
  const names = keys.join();
  const chosen = useMemo(
    () =>
      atom((get) => {
        if (!get(haveArrivedAtom)) return null;
        const values = names.split(',').map((name) => [name, get(settingAtoms[name as Key])]);
        return Object.fromEntries(values) as Partial<Pick<Settings, Key>>;
      }),
    [names],
  );
  return { settings: useAtomValue(chosen), set: setOrTell };
}

/** For switches and the like, which stay as they are after a failure: the user is told of it. */
async function setOrTell<Key extends SettingKey>(key: Key, value: Settings[Key]): Promise<void> {
  try {
    await setSetting(key, value);
  } catch (error) {
    log.errorRemoteNoPii('A setting was not stored', error);
    showSnackbar({ title: t('something_went_wrong') });
  }
}

/** Fails when it isn't in force. */
export const setSetting = putInForce;
