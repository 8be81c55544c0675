/*
 * Shows one shortcut as a pressable row and swaps that row for an editor once it is pressed. The
 * state goes from shown to editing, then to edited when the editor calls onEnd, or back to shown
 * when it calls onLeave. Only the edited state brings the focus back to the row.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Edit } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { describeKeys, KeyCombination } from '#ui/page/key-combination.tsx';
import { ActionRow, PressableRow } from '../rows/settings-rows.tsx';
import * as styles from './keyboard-shortcuts.css.ts';
import { ShortcutEditor, type ShortcutEditorProps } from './shortcut-editor.tsx';

export type ShortcutRowProps = Omit<ShortcutEditorProps, 'onEnd' | 'onLeave'>;

/** A shortcut, and the keys that the user wants instead. */
export function ShortcutRow(props: ShortcutRowProps) {
  const { t } = useTranslation();
  const [state, setState] = useState<'shown' | 'editing' | 'edited'>('shown');
  const rowRef = useRef<HTMLButtonElement>(null);
  const end = useCallback(() => setState('edited'), []);
  // Runs after the commit that puts the row back, when rowRef holds a button again. A second edit
  // passes through editing, so the state changes and the effect fires once more.
  useEffect(() => {
    // The focus went with the editor.
    if (state === 'edited') rowRef.current?.focus();
  }, [state]);

  if (state === 'editing') {
    return (
      <ActionRow label={props.label}>
        <ShortcutEditor {...props} onEnd={end} onLeave={() => setState('shown')} />
      </ActionRow>
    );
  }
  return (
    <PressableRow
      ref={rowRef}
      label={props.label}
      aria-label={`${t('settings_keyboard_shortcuts_edit')} ${props.label} ${describeKeys(props.shortcut)}`}
      onClick={() => setState('editing')}
      end={
        <span className={styles.keys}>
          <UIIcon src={Edit} size="small" className={styles.pencil} />
          <KeyCombination accelerator={props.shortcut} />
        </span>
      }
    />
  );
}
