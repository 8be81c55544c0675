/*
 * Shows a text field that takes the focus with its whole text selected and ends exactly once, by
 * submitting or by cancelling. Enter, Escape and the loss of focus all go through `end`, where the
 * first one wins.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import {
  TextInputElement,
  type TextInputHandle,
} from '#ui/design/text-field/text-input-element.tsx';
import * as styles from './inline-rename-input.css.ts';

export interface InlineRenameInputProps {
  initialValue: string;
  /** After Enter, or a click elsewhere. */
  onSubmit: (name: string) => void;
  /** After Escape. */
  onCancel: () => void;
  className?: string;
}

/** A name that is changed where it stands. */
export function InlineRenameInput({
  initialValue,
  onSubmit,
  onCancel,
  className,
}: InlineRenameInputProps) {
  const { t } = useTranslation();
  const [name, setName] = useState(initialValue);
  const inputRef = useRef<TextInputHandle>(null);
  /** Whoever ends it moves the focus, which would end it again. */
  const isDone = useRef(false);
  // Runs on mount alone; selecting again after each key would make the next one overwrite the
  // name.
  useEffect(() => {
    inputRef.current?.focus();
    inputRef.current?.select();
  }, []);
  const end = (finish: () => void) => {
    // A ref changes at once, so a blur during `finish` finds it set. State would keep its old
    // value until the next render.
    if (isDone.current) return;
    isDone.current = true;
    finish();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method is composing, Enter accepts its suggestion and must not submit the
    // name.
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter') end(() => onSubmit(name));
    else if (event.key === 'Escape') end(onCancel);
    else return;
    // Other keys have returned by now. Stopping these two keeps handlers further up, such as a
    // dialog that closes on Escape, from acting as well.
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <TextInputElement
      ref={inputRef}
      aria-label={t('rename')}
      className={joinClasses(styles.input, className)}
      value={name}
      onChange={(event) => setName(event.target.value)}
      onKeyDown={onKeyDown}
      onBlur={() => end(() => onSubmit(name))}
    />
  );
}
