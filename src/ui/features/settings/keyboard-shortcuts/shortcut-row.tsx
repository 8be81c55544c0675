import { Check, Pencil, RotateCcw, X } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getNearestPlatform } from '#runtime/environment.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { KeyCombination } from '#ui/page/key-combination.tsx';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import * as styles from '../settings.css.ts';
import {
  addKey,
  findProblem,
  keyName,
  MAX_KEYSTROKES,
  type ShortcutProblem,
} from './shortcut-keys.ts';

export type ShortcutSetting = 'appShortcut' | 'persistentAppShortcut';

export interface ShortcutRowProps {
  setting: ShortcutSetting;
  label: string;
  /** What is stored now. */
  shortcut: string;
  /** The other one, which may not be the same. */
  other: { label: string; shortcut: string };
}

const problems: Record<Exclude<ShortcutProblem, 'too_many'>, PlainMessageKey> = {
  no_modifier: 'settings_kb_error_no_valid_modifier',
  no_character: 'settings_kb_error_no_valid_char',
  several_letters: 'settings_kb_error_multi_letter',
  reserved: 'settings_kb_error_reserved',
};

/** A shortcut, and the keys that the user wants instead. */
export function ShortcutRow(props: ShortcutRowProps) {
  const { t } = useTranslation();
  const [isEditing, setIsEditing] = useState(false);
  return (
    <div className={styles.row} data-testid={`shortcut-${props.setting}`}>
      <span className={styles.label}>{props.label}</span>
      {isEditing ? (
        <ShortcutEditor {...props} onEnd={() => setIsEditing(false)} />
      ) : (
        <>
          <KeyCombination accelerator={props.shortcut} />
          <IconButton
            variant="transparent"
            size="small"
            aria-label={`${t('settings_keyboard_shortcuts_edit')} ${props.label}`}
            onClick={() => setIsEditing(true)}
          >
            <UIIcon src={Pencil} size="small" />
          </IconButton>
        </>
      )}
    </div>
  );
}

function ShortcutEditor({
  setting,
  label,
  shortcut,
  other,
  onEnd,
}: ShortcutRowProps & { onEnd: () => void }) {
  const { t } = useTranslation();
  const [keys, setKeys] = useState<readonly string[]>([]);
  const [error, setError] = useState('');
  const formRef = useRef<HTMLFormElement>(null);
  const fieldRef = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    fieldRef.current?.focus();
    // While keys are recorded they must not do what they do otherwise.
    void setSetting('disableGlobalShortcut', true);
    return () => void setSetting('disableGlobalShortcut', false);
  }, []);
  useEffect(() => {
    addEventListener('blur', onEnd);
    return () => removeEventListener('blur', onEnd);
  }, [onEnd]);

  const fail = (problem: ShortcutProblem | string) => {
    const text =
      problem === 'too_many'
        ? t('cannot_have_more_than_max_keystrokes_keystrokes', { MAX_KEYSTROKES })
        : problem in problems
          ? t(problems[problem as keyof typeof problems])
          : problem;
    setError(text);
    showSnackbar({ title: text });
  };
  const record = (event: KeyboardEvent) => {
    event.stopPropagation();
    if (event.key === 'Escape') return onEnd();
    if (event.key === 'Tab' || event.key === 'Enter') return;
    event.preventDefault();
    const key = keyName(event.nativeEvent, getNearestPlatform() === 'darwin');
    if (!key) return;
    const next = addKey(keys, key);
    if (typeof next === 'string') return fail(next);
    setKeys(next);
    if (!findProblem(next)) setError('');
  };
  const save = async () => {
    if (keys.length === 0) return setKeys(shortcut.split('+'));
    const combination = keys.join('+');
    const problem = findProblem(keys);
    if (problem) return fail(problem);
    if (combination === other.shortcut) {
      return fail(t('settings_kb_error_conflict', { shortcutName: other.label }));
    }
    if (combination !== shortcut) await setSetting(setting, combination);
    onEnd();
  };

  const buttons = [
    ['settings_keyboard_shortcuts_aria_save', Check, 'submit', undefined],
    ['settings_keyboard_shortcuts_aria_reset', RotateCcw, 'button', () => setKeys([])],
  ] as const;
  return (
    <form
      ref={formRef}
      className={styles.keys}
      onKeyDown={record}
      onSubmit={(event) => {
        event.preventDefault();
        void save();
      }}
      onBlur={(event) => {
        const next = event.relatedTarget;
        if (next && !formRef.current?.contains(next)) onEnd();
      }}
    >
      <StylelessButton
        ref={fieldRef}
        type="submit"
        className={styles.recorder}
        aria-invalid={error !== ''}
        aria-label={t('settings_keyboard_shortcuts_aria_for_action', { label })}
      >
        {keys.length > 0 ? (
          <KeyCombination accelerator={keys.join('+')} />
        ) : (
          t('settings_keyboard_shortcuts_placeholder_type_shortcut')
        )}
      </StylelessButton>
      {buttons.map(([key, icon, type, onClick]) => (
        <IconButton
          key={key}
          variant="transparent"
          size="small"
          type={type}
          aria-label={t(key)}
          onClick={onClick}
        >
          <UIIcon src={icon} size="small" />
        </IconButton>
      ))}
      <IconButton
        variant="transparent"
        size="small"
        aria-label={t('settings_keyboard_shortcuts_aria_cancel', { label })}
        onClick={onEnd}
      >
        <UIIcon src={X} size="small" />
      </IconButton>
    </form>
  );
}
