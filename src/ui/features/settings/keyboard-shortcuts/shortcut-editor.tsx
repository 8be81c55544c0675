/*
 * Shows the form in which a user presses a new combination, and connects it to
 * useShortcutRecorder, which holds the keys and does the saving. Key presses anywhere in the form
 * bubble to record, and the resulting keys come back to be drawn, announced and checked for the
 * save button. The editor closes through its parent: onEnd when the user cancels or the window
 * loses the focus, onLeave when the focus moves to something else on the page. Keeping the focus
 * inside the form is therefore essential to recording.
 */
import { RotateCcw } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { describeKeys, KeyCombination } from '#ui/page/key-combination.tsx';
import * as styles from './keyboard-shortcuts.css.ts';
import { type ShortcutRecorderOptions, useShortcutRecorder } from './use-shortcut-recorder.ts';

const Reset = createGlyph(RotateCcw);

export interface ShortcutEditorProps extends ShortcutRecorderOptions {
  label: string;
  /** The user has gone elsewhere in the page. Otherwise the editor ends with the focus in it. */
  onLeave: () => void;
}

/** Takes another combination of keys. It ends when the user goes elsewhere. */
export function ShortcutEditor({ label, onLeave, ...options }: ShortcutEditorProps) {
  const { t } = useTranslation();
  // Taken out for the buttons and the window, but left in options, as the recorder needs it too.
  const { onEnd } = options;
  const formRef = useRef<HTMLFormElement>(null);
  const inputRef = useRef<TextInputHandle>(null);
  // The keys are a list such as Control, Alt, K. Joined with plus signs they make the accelerator
  // Control+Alt+K, the form that describeKeys and KeyCombination take.
  const { keys, error, isValid, clear, record, save, reset } = useShortcutRecorder(options);

  // Once all of them are pressed.
  useAnnounced(describeKeys(keys.join('+')), { settledMs: 300 });
  // Key events reach the form only from a focused element within it, so without this the first
  // presses would be lost.
  useEffect(() => inputRef.current?.focus(), []);
  useEffect(() => {
    // This is the window's own event. The blur of an element doesn't bubble, so moving between the
    // field and the buttons doesn't end the editor here.
    addEventListener('blur', onEnd);
    return () => removeEventListener('blur', onEnd);
  }, [onEnd]);
  useEffect(() => {
    if (!error) return;
    // Without a button, which would take the keyboard.
    showSnackbar({ title: error.text, hideCloseButton: true });
    // An error disables the save button. If that was what the user pressed, the focus has to
    // return to the field for the next keys to be recorded.
    inputRef.current?.focus();
  }, [error]);

  return (
    <form
      ref={formRef}
      className={styles.editor}
      aria-label={t('settings_keyboard_shortcuts_editing', { label })}
      onKeyDown={record}
      onSubmit={(event) => {
        // Otherwise the browser would send the form and load the page anew.
        event.preventDefault();
        // Enter arrives here even with invalid keys, so that save can report what they lack.
        void save();
      }}
      onBlur={({ relatedTarget }) => {
        // Moving from the field to a button of the form is not leaving. Nor is a blur without a
        // new target, as when the window loses the focus, which the listener above handles, or on
        // a press beside anything focusable.
        if (relatedTarget && !formRef.current?.contains(relatedTarget)) onLeave();
      }}
    >
      <TextInput.Container
        isInvalid={error !== undefined}
        className={styles.field}
        // A press on the field begins anew.
        onMouseDown={clear}
      >
        {keys.length > 0 && (
          <StylelessButton
            tabIndex={-1}
            aria-label={t('settings_keyboard_shortcuts_aria_cancel', { label })}
            onMouseDown={(event) => event.stopPropagation()}
            onClick={onEnd}
          >
            <KeyCombination accelerator={keys.join('+')} />
          </StylelessButton>
        )}
        <TextInput.Input
          ref={inputRef}
          readOnly
          className={keys.length > 0 ? styles.hiddenInput : undefined}
          aria-label={t('settings_keyboard_shortcuts_aria_for_action', { label })}
          aria-invalid={error !== undefined}
          placeholder={
            keys.length > 0 ? '' : t('settings_keyboard_shortcuts_placeholder_type_shortcut')
          }
        />
      </TextInput.Container>
      <EditorButton
        tooltip={t('settings_keyboard_shortcuts_save')}
        aria-label={t('settings_keyboard_shortcuts_aria_save')}
        disabled={!isValid || error !== undefined}
        // Not by submitting: with its button disabled, Enter couldn't tell what is wrong with the keys.
        onClick={() => void save()}
      >
        <UIIcon src={Check} size="small" />
      </EditorButton>
      <EditorButton
        tooltip={t('settings_keyboard_shortcuts_reset')}
        aria-label={t('settings_keyboard_shortcuts_aria_reset')}
        onClick={() => void reset()}
      >
        <UIIcon src={Reset} size="small" />
      </EditorButton>
      <EditorButton
        tooltip={t('settings_keyboard_shortcuts_cancel')}
        aria-label={t('settings_keyboard_shortcuts_aria_cancel', { label })}
        onClick={onEnd}
      >
        <UIIcon src={Close} size="small" />
      </EditorButton>
    </form>
  );
}

/**
 * The tooltip text is split off so that it doesn't reach the button; the rest is passed on after
 * the defaults and could override variant or size.
 */
function EditorButton({
  tooltip,
  ...button
}: IconButtonProps & { tooltip: string; children: ReactNode }) {
  return (
    <Tooltip title={tooltip} ariaDescription="">
      <IconButton variant="transparent" size="small" {...button} />
    </Tooltip>
  );
}
