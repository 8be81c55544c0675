/*
 * Builds jotai atoms whose value is read from local storage once, on creation, and written back as
 * JSON on each set. The guards at the end can serve as `isValue`, which is needed because stored
 * JSON may hold anything.
 */
import { atom } from 'jotai';
import { tagged } from '#runtime/logging/logger.ts';
import { readLocalStorageJson } from './local-settings.ts';

const log = tagged('stored-atom');

/** A state of this machine's pages that is still there after a restart. */
export function storedAtom<Value>(
  key: string,
  initial: Value,
  isValue: (stored: unknown) => stored is Value,
) {
  const stored = readLocalStorageJson(key);
  const valueAtom = atom(isValue(stored) ? stored : initial);
  return atom(
    (get) => get(valueAtom),
    (_get, set, value: Value) => {
      // The atom is set before the write, so a full or blocked storage costs only the persistence,
      // not the running page's value.
      set(valueAtom, value);
      try {
        localStorage.setItem(key, JSON.stringify(value));
      } catch (error) {
        log.warnLocal(`"${key}" is lost with this page`, error);
      }
    },
  );
}

export const isText = (value: unknown): value is string => typeof value === 'string';
export const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
export const isListOfTexts = (value: unknown): value is readonly string[] =>
  Array.isArray(value) && value.every(isText);
