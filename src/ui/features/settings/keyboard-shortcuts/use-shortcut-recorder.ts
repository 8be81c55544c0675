import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { defaultShortcuts } from '#runtime/default-shortcuts.ts';
import { getNearestPlatform } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import {
  addKey,
  findProblem,
  isModifier,
  keyName,
  MAX_KEYSTROKES,
  type ShortcutProblem,
} from './shortcut-keys.ts';

export type ShortcutSetting = keyof typeof defaultShortcuts;

export interface ShortcutRecorderOptions {
  setting: ShortcutSetting;
  /** The shortcut that is stored now. */
  shortcut: string;
  /** Other shortcuts, which may not be the same. */
  others: readonly { label: string; shortcut: string }[];
  onEnd: () => void;
}

const log = tagged('shortcut-recorder');
/** Milliseconds that a message stays once the keys are in order. */
const messageTimeMs = 2500;

const messages: Record<Exclude<ShortcutProblem, 'too_many'>, PlainMessageKey> = {
  no_modifier: 'settings_kb_error_no_valid_modifier',
  no_character: 'settings_kb_error_no_valid_char',
  several_letters: 'settings_kb_error_multi_letter',
  reserved: 'settings_kb_error_reserved',
};

/** Takes down the keys that the user presses, and what is wrong with them. */
export function useShortcutRecorder({ setting, shortcut, others, onEnd }: ShortcutRecorderOptions) {
  const { t } = useTranslation();
  const [keys, setKeys] = useState<readonly string[]>([]);
  /** An object, so that a second failure with the same text counts as another one. */
  const [error, setError] = useState<{ text: string }>();
  /** A whole combination that can't be had: the next key begins another one. */
  const isRefused = useRef(false);
  /** Shift may have been pressed only to go back with the Tab key. */
  const keysBeforeShift = useRef<readonly string[]>(undefined);
  const isValid = keys.length > 0 && findProblem(keys) === undefined;

  useEffect(() => {
    if (!error || !isValid) return;
    const timer = setTimeout(() => setError(undefined), messageTimeMs);
    return () => clearTimeout(timer);
  }, [error, isValid]);

  useRestingShortcuts();

  const fail = (text: string) => {
    log.warnRemoteNoPii('registeredKeybinding error', text);
    setError({ text });
  };
  const failBy = (problem: ShortcutProblem) =>
    fail(
      problem === 'too_many'
        ? t('cannot_have_more_than_max_keystrokes_keystrokes', { MAX_KEYSTROKES })
        : t(messages[problem]),
    );

  const store = async (combination: string): Promise<void> => {
    const other = others.find((taken) => taken.shortcut === combination);
    if (other) {
      isRefused.current = true;
      return fail(t('settings_kb_error_conflict', { shortcutName: other.label }));
    }
    log.infoRemoteNoPii('setting', setting, 'to', combination);
    try {
      await setSetting(setting, combination);
    } catch (error) {
      log.errorRemoteNoPii('A shortcut was not stored', error);
      return setError({ text: t('something_went_wrong') });
    }
    onEnd();
  };

  return {
    keys,
    error,
    isValid,
    clear() {
      setKeys([]);
      setError(undefined);
    },
    record(event: KeyboardEvent) {
      // Recorded keys mean nothing but themselves, whatever the page does with them otherwise.
      event.stopPropagation();
      if (event.key === 'Escape') return onEnd();
      if (event.key === 'Enter') return;
      if (event.key === 'Tab') {
        if (keysBeforeShift.current) setKeys(keysBeforeShift.current);
        return;
      }
      // Presses the button that has the keyboard.
      if (event.key === ' ' && event.target instanceof HTMLButtonElement) return;
      event.preventDefault();
      const key = keyName(event.nativeEvent, getNearestPlatform() === 'darwin');
      if (!key) return;
      // A held key repeats. So does, for the browser, a modifier whose last release went to another window, as when
      // a shortcut had called that up.
      if (event.repeat && (!isModifier(key) || keys.includes(key))) return;
      keysBeforeShift.current = key === 'Shift' ? keys : undefined;
      const next = addKey(isRefused.current ? [] : keys, key);
      if (isRefused.current) setError(undefined);
      isRefused.current = false;
      if (typeof next === 'string') failBy(next);
      else setKeys(next);
    },
    async save() {
      if (keys.length === 0) return setKeys(shortcut.split('+').filter(Boolean));
      const problem = findProblem(keys);
      isRefused.current = problem === 'reserved';
      if (problem) return failBy(problem);
      const combination = keys.join('+');
      if (error || combination === shortcut) return;
      await store(combination);
    },
    reset: () => store(defaultShortcuts[setting]),
  };
}

/** While keys are recorded they must not do what they do otherwise. */
function useRestingShortcuts(): void {
  const latest = useRef<Promise<void>>(undefined);
  useEffect(() => {
    const rest = (isRecording: boolean) => {
      latest.current = Promise.resolve(latest.current)
        .then(() => setSetting('disableGlobalShortcut', isRecording))
        .catch((error: unknown) => log.errorRemoteNoPii('The shortcuts did not rest', error));
    };
    rest(true);
    return () => rest(false);
  }, []);
}
