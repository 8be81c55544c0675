import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { focusBehindModals } from '#ui/design/modal/open-modals.ts';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import * as styles from './inline-edit-input.css.ts';
import { type LeftText, useKeepText } from './left-texts.ts';
import { useNoteWriting } from './open-texts.ts';

export interface InlineEditInputProps {
  /** The same after a restart: what is being written outlasts a crash. See `useReopenLeft`. */
  fieldId?: string | undefined;
  initialText: string;
  /** What everybody else sees there meanwhile, where that is another text. */
  storedText?: string;
  /** What screen readers call the field. */
  label: string;
  placeholder?: string;
  /** UTF-16 code units. */
  maxLength: number;
  /** Whether an empty text is submitted. Otherwise it changes nothing. */
  mayBeEmpty?: boolean;
  /** What begins a new line. Without it the text has only one. */
  newLineBy?: 'Enter' | 'Shift+Enter';
  /** Where the caret stands at first. The whole text is selected when absent. */
  caretOffset?: number | undefined;
  disabled?: boolean;
  /**
   * Gets the text without blanks around it: after Enter, or when the focus leaves. After a key the
   * keyboard needs another place. A field that is still there once a promise has settled can submit again.
   *
   * @param begunWith what stood there when the user began to write.
   */
  onSubmit: (text: string, isByKey: boolean, begunWith: string) => void | Promise<void>;
  /** After Escape, or with nothing to submit. */
  onCancel: (isByKey: boolean) => void;
  className?: string;
  'data-testid'?: string;
}

/** A field for a text where it stands. It takes the keyboard when it comes. */
export function InlineEditInput({
  fieldId,
  initialText,
  storedText = initialText,
  label,
  placeholder,
  maxLength,
  mayBeEmpty = false,
  newLineBy,
  caretOffset,
  disabled = false,
  onSubmit,
  onCancel,
  className,
  ...others
}: InlineEditInputProps) {
  const [changed, setChanged] = useState<LeftText>();
  // What was stored a moment ago may come only now.
  const text = changed?.typed ?? initialText;
  const ref = useRef<HTMLTextAreaElement>(null);
  /** Whoever ends it takes the focus away, which would end it again. */
  const isDone = useRef(false);
  useNoteWriting();

  // biome-ignore lint/correctness/useExhaustiveDependencies: only when it comes.
  useEffect(() => {
    const field = ref.current;
    if (!field) return;
    isDone.current = false;
    focusBehindModals(field);
    const end = field.value.length;
    field.setSelectionRange(caretOffset ?? 0, caretOffset ?? end);
  }, []);

  useKeepText(fieldId, changed, (left) => {
    if (!isDone.current) setChanged(left);
  });

  function end(isSubmitted: boolean, isByKey: boolean) {
    if (isDone.current) return;
    isDone.current = true;
    const typed = text.trim();
    if (!isSubmitted || (!typed && !mayBeEmpty)) {
      onCancel(isByKey);
      return;
    }
    const submitted = onSubmit(typed, isByKey, changed?.begunWith ?? storedText);
    void submitted?.finally(() => {
      isDone.current = false;
    });
  }

  const leaveRef = useRef(() => {});
  useEffect(() => {
    leaveRef.current = () => {
      if (changed !== undefined) end(true, false);
    };
  });
  // Somebody may take away the right to write, or even to see the page, in the middle of a word: the text counts
  // then as it does when the focus leaves. The field can't tell before React is done with it.
  useEffect(() => () => queueMicrotask(() => leaveRef.current()), []);

  function handleKeyDown(event: KeyboardEvent) {
    // The keys belong to the text, whatever lies around it.
    event.stopPropagation();
    // Enter also ends the writing of a word.
    if (event.nativeEvent.isComposing) return;
    const isEnd =
      event.key === 'Enter' && !event.shiftKey && (newLineBy !== 'Enter' || event.ctrlKey);
    if (!isEnd && event.key !== 'Escape') return;
    event.preventDefault();
    end(isEnd, true);
  }

  return (
    <TextArea
      {...others}
      ref={ref}
      isTransparent
      aria-label={label}
      placeholder={placeholder}
      maxLength={maxLength}
      disabled={disabled}
      value={text}
      onChange={({ currentTarget: { value } }) => {
        const typed = newLineBy ? value : value.replace(/[\r\n]+/g, ' ');
        setChanged((before) => ({ typed, begunWith: before?.begunWith ?? storedText }));
      }}
      onKeyDown={handleKeyDown}
      onBlur={({ currentTarget }) => {
        // To another window and back it stays open.
        if (document.activeElement !== currentTarget) end(true, false);
      }}
      className={joinClasses(styles.field, className)}
    />
  );
}
