/*
 * Draws a form field whose text and open state both belong to its owner, and places the given
 * calendar in a popover above it. Typing goes out through `setValue`, unread and unchecked;
 * `onCommit` tells when the user leaves the field or presses Enter. The calendar isn't wired to
 * the text here: the owner writes a picked date into `value` and closes the popover.
 */
import { type KeyboardEvent, type ReactElement, type Ref, useState } from 'react';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { FormLabel } from '../form/form-label.tsx';
import { FormRow } from '../form/form-row.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { Popover } from '../popover/popover.tsx';
import { popoverMotion } from '../popover/popover-motion.ts';
import { TextInput } from '../text-field/text-input.tsx';
import type { TextInputHandle } from '../text-field/text-input-element.tsx';
import { CalendarGlyph } from './date-picker-input.tsx';

/**
 * Everything is controlled: without new values for `value` and `open` from the owner, neither
 * typing nor a click changes what is shown.
 */
export interface DateInputWithPickerProps {
  /** Begins the `data-role` of the parts. */
  rolePrefix: string;
  label: string;
  id: string;
  /** The text of the field. */
  value: string;
  setValue: (text: string) => void;
  open: boolean;
  setOpen: (open: boolean) => void;
  anchorRef?: Ref<TextInputHandle> | undefined;
  /** The user is done with the text. */
  onCommit: () => void;
  /** The calendar to show, such as `<DatePickerRange.Start />`. */
  Picker: ReactElement;
}

/** A labelled field of a form for a date, with a calendar above it while it is used. */
export function DateInputWithPicker({
  rolePrefix,
  label,
  id,
  value,
  setValue,
  open,
  setOpen,
  anchorRef,
  onCommit,
  Picker,
}: DateInputWithPickerProps) {
  // Kept to give the focus back when the popover closes.
  const [input, setInput] = useState<TextInputHandle | null>(null);
  // State and not a ref, because the popover needs another render once the element that it stands
  // next to exists.
  const [frame, setFrame] = useState<HTMLDivElement | null>(null);

  function handleKeyDown(event: KeyboardEvent) {
    // Enter and Escape also confirm or cancel the composition of an input method, and then mean
    // nothing to the field.
    if (event.nativeEvent.isComposing) return;
    // Leaving the field commits as well, so `onCommit` can run twice for the same text and has to
    // bear that.
    if (event.key === 'Enter') onCommit();
    // With the calendar closed, Escape goes on to whatever surrounds the field.
    if (event.key !== 'Escape' || !open) return;
    // What lies around the calendar closes with the next press.
    event.stopPropagation();
    setOpen(false);
  }

  return (
    <FormRow variant="field">
      <ClickOutside
        isActive={open}
        isBlock
        shouldPropagateMouseEvents
        onClickOutside={() => setOpen(false)}
      >
        <div data-role={`${rolePrefix}-container`}>
          <FormLabel htmlFor={id}>{label}</FormLabel>
          <Popover
            open={open}
            onToggle={(isOpen) => {
              setOpen(isOpen);
              // A closing that the popover asks for puts the keyboard back in the field. A click
              // outside is handled by `ClickOutside`, which just sets the state and so doesn't
              // pull the focus back.
              if (!isOpen) input?.focus();
            }}
            placement="top-start"
            isPortaled
            trapFocus={false}
            hasScrollLock={false}
            // The user is typing.
            shouldFocusContentOnOpen={false}
            anchorEl={frame}
            withMotion={popoverMotion}
          >
            <Popover.Overlay>
              <Popover.Content data-role={`${rolePrefix}-popover`} aria-label={label}>
                {Picker}
              </Popover.Content>
            </Popover.Overlay>
          </Popover>
          <TextInput.Container ref={setFrame}>
            <TextInput.Accessory position="start">
              <UIIcon src={CalendarGlyph} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              ref={useMergedRef(anchorRef, setInput)}
              id={id}
              value={value}
              onChange={({ currentTarget }) => setValue(currentTarget.value)}
              onClick={() => setOpen(true)}
              onBlur={onCommit}
              onKeyDown={handleKeyDown}
            />
          </TextInput.Container>
        </div>
      </ClickOutside>
    </FormRow>
  );
}
DateInputWithPicker.displayName = 'DateInputWithPicker';
