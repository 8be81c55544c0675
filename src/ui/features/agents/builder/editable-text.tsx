import { useEffect, useRef, useState } from 'react';
import { TextArea } from '#ui/design/text-field/text-area.tsx';

export interface EditableTextProps {
  label: string;
  value: string;
  /** Gets the text when the user is done with it. What couldn't be saved stays in the field. */
  onSave: (text: string) => void;
  /** Gets the text with each change. */
  onEdit?: (text: string) => void;
  /** A change of the value that wasn't saved before. */
  unsaved?: string | undefined;
  autoFocus?: boolean | undefined;
  /** Whoever empties the field gets the former text back. */
  isRequired?: boolean;
  isDisabled?: boolean;
  placeholder?: string;
  /** Enter makes a new line; otherwise it saves. */
  hasLines?: boolean;
  className?: string;
}

/** A text that is changed where it stands, and saved when the user leaves it. */
export function EditableText({
  label,
  value,
  onSave,
  onEdit,
  unsaved,
  autoFocus,
  isRequired = false,
  isDisabled = false,
  placeholder,
  hasLines = false,
  className,
}: EditableTextProps) {
  const [text, setText] = useState(unsaved ?? value);
  const known = useRef(value);
  const sent = useRef<string>(undefined);
  useEffect(() => {
    // What somebody else has changed shows, unless the user is changing it, too.
    setText((shown) => (shown === known.current ? value : shown));
    known.current = value;
  }, [value]);
  const edit = (next: string) => {
    setText(next);
    onEdit?.(next);
  };
  const save = () => {
    const wanted = hasLines ? text : text.trim();
    if (isRequired && !wanted.trim()) return edit(value);
    if (wanted === value || isDisabled) return;
    sent.current = wanted;
    onSave(wanted);
  };
  const saveOnce = () => text !== sent.current && save();
  const latest = useRef(saveOnce);
  useEffect(() => {
    latest.current = saveOnce;
  });
  // Who leaves the page by a shortcut hasn't left the field before.
  useEffect(() => () => void latest.current(), []);
  return (
    <TextArea
      isTransparent
      className={className}
      aria-label={label}
      placeholder={placeholder}
      disabled={isDisabled}
      autoFocus={autoFocus}
      value={text}
      onChange={({ currentTarget }) =>
        edit(hasLines ? currentTarget.value : currentTarget.value.replaceAll('\n', ' '))
      }
      onBlur={save}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing) return;
        if (event.key === 'Enter' && (!hasLines || event.ctrlKey || event.metaKey)) {
          event.preventDefault();
          event.currentTarget.blur();
        } else if (event.key === 'Escape' && !hasLines && text !== value) {
          // A longer text took too much work to be gone by one key.
          event.stopPropagation();
          edit(value);
        }
      }}
    />
  );
}
