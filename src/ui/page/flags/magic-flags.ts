import { atom, useAtom } from 'jotai';
import { useMemo } from 'react';
import { isRecord } from '#mesh/is-record.ts';
import { readLocalStorageJson } from '../settings/local-settings.ts';

const storageKey = 'magicFlags';
/** Of an address that brings flags along, as JSON. */
export const magicFlagsQueryKey = 'magicFlags';

/** Names and values, both texts. */
export type MagicFlags = Readonly<Record<string, string>>;

const valueAtom = atom<MagicFlags>(
  flagsOfAddress() ?? readMagicFlags(readLocalStorageJson(storageKey)) ?? {},
);

/** What developers want the cloud to do otherwise for this window's questions. */
export const magicFlagsAtom = atom(
  (get) => get(valueAtom),
  (_get, set, flags: MagicFlags) => {
    set(valueAtom, flags);
    localStorage.setItem(storageKey, JSON.stringify(flags));
  },
);

/** Undefined for what isn't an object of texts: from elsewhere comes anything. */
export function readMagicFlags(value: unknown): MagicFlags | undefined {
  return isMagicFlags(value) ? value : undefined;
}

function isMagicFlags(value: unknown): value is MagicFlags {
  if (!isRecord(value) || Array.isArray(value)) return false;
  return Object.values(value).every((flag) => typeof flag === 'string');
}

function flagsOfAddress(): MagicFlags | undefined {
  try {
    const text = new URLSearchParams(location.search).get(magicFlagsQueryKey);
    return readMagicFlags(JSON.parse(text ?? 'null'));
  } catch {
    return undefined;
  }
}

/** `string` goes after " #answers_experimental_flags=" at the end of a query, unless it is empty. */
export function useMagicFlags() {
  const [flags, setFlags] = useAtom(magicFlagsAtom);
  return useMemo(() => {
    const list = Object.entries(flags).map(([key, value]) => ({ key, value }));
    const string = list.map(({ key, value }) => `${key}:${value}`).join(',');
    return { list, string, clear: () => setFlags({}) };
  }, [flags, setFlags]);
}
