import { type ReactNode, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { getCaretOffsetFromClick } from './caret-offset.ts';
import { text as textStyle } from './inline-edit-input.css.ts';
import { InlineEditInput, type InlineEditInputProps } from './inline-edit-input.tsx';
import { joinChanges } from './join-changes.ts';

export interface EditableTextProps
  extends Omit<InlineEditInputProps, 'initialText' | 'caretOffset' | 'onCancel' | 'onSubmit'> {
  text: string;
  /** Stands there while nobody edits; by default the text itself. */
  children?: ReactNode;
  mayEdit: boolean;
  isEditing: boolean;
  /** Told also whether the user has given the editing up. */
  onEditingChange: (isEditing: boolean, isCancelled: boolean) => void;
  /** Nothing is stored yet: the text counts even as it was proposed. */
  isNewText?: boolean;
  /** For longer texts: what somebody else has written meanwhile stays, too. */
  joinsOthersChanges?: boolean;
  /** Isn't called when the text is the same as before. */
  onChange: (text: string) => void;
}

/** A text that a click turns into a field, with the caret where the click was. */
export function EditableText({
  text,
  children = text,
  mayEdit,
  isEditing,
  onEditingChange,
  isNewText = false,
  joinsOthersChanges = false,
  onChange,
  ...field
}: EditableTextProps) {
  const [caretOffset, setCaretOffset] = useState<number>();
  const buttonRef = useRef<HTMLButtonElement>(null);

  function end(isByKey: boolean, isCancelled: boolean) {
    // The keyboard goes on from the text, which has to be there for that.
    flushSync(() => onEditingChange(false, isCancelled));
    if (isByKey) buttonRef.current?.focus();
  }

  // Who loses the right while writing keeps the text until it is sent, and then for copying.
  if (!mayEdit && !isEditing) return children;
  if (isEditing) {
    return (
      <InlineEditInput
        {...field}
        initialText={text}
        caretOffset={caretOffset}
        onCancel={(isByKey) => end(isByKey, true)}
        onSubmit={(typed, isByKey, begunWith) => {
          end(isByKey, false);
          const joined = joinsOthersChanges ? joinChanges(begunWith, typed, text) : typed;
          const wanted = joined.length > field.maxLength ? typed : joined;
          if (isNewText || wanted !== text.trim()) onChange(wanted);
        }}
      />
    );
  }
  return (
    <StylelessButton
      ref={buttonRef}
      className={textStyle}
      aria-description={field.label}
      onClick={(event) => {
        setCaretOffset(text ? getCaretOffsetFromClick(event) : undefined);
        onEditingChange(true, false);
      }}
    >
      {children}
    </StylelessButton>
  );
}
