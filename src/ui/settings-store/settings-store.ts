import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { SettingKey, Settings } from '#services/settings/contract.ts';
import { storeLocalSettings } from './local-settings.ts';
import { settingsKeys } from './settings-keys.ts';

/** Undefined until the first settings have arrived. */
const settingsAtom = atom<Partial<Settings> | undefined>(undefined);

followStream(() => get('settings').listenForSettings(settingsKeys)).subscribe((changes) => {
  const { get: read, set } = getDefaultStore();
  const settings = { ...read(settingsAtom), ...changes };
  set(settingsAtom, settings);
  storeLocalSettings(settings);
});

/**
 * The user's settings by name, null until they have arrived. What this window sets comes back to it
 * as to all others.
 */
export function useSettings<Key extends SettingKey>(...keys: Key[]) {
  const all = useAtomValue(settingsAtom);
  const names = keys.join();
  const settings = useMemo(
    () =>
      all
        ? (Object.fromEntries(
            names.split(',').map((name) => [name, all[name as SettingKey]]),
          ) as Partial<Pick<Settings, Key>>)
        : null,
    [all, names],
  );
  return { settings, set: setSetting };
}

export function setSetting<Key extends SettingKey>(key: Key, value: Settings[Key]): Promise<void> {
  return getp('settings').set(key, value);
}
