/*
 * Lets a date be typed into a field or picked from a calendar, and reports both through one
 * function, so that the owner hears of each change once. The typed text is local state; it becomes
 * a date on blur, on Enter, on Space or on a click on the icon, and is put back if it can't be
 * used. `DateField` takes the selection separately from the value, which lets the same field serve
 * a single date and one end of a range.
 */
import { Calendar } from 'lucide-react';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { createGlyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { TextInput, type TextInputContainerProps } from '../text-field/text-input.tsx';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import { isSameDay } from './calendar-days.ts';
import { CalendarPicker } from './calendar-picker.tsx';
import { isUnavailable, type PickerSelection } from './date-selection.ts';
import { type DateFormat, dateToText, textToDate } from './date-text.ts';
import type { PopoverHandles } from './picker-popover.tsx';
import type { PickerSettings } from './picker-settings.ts';

export const CalendarGlyph = createGlyph(Calendar);

export interface DatePickerInputProps extends PickerSettings {
  value: Date | null;
  onChange?: ((date: Date | null) => void) | undefined;
  format?: DateFormat | undefined;
  disabled?: boolean | undefined;
  readonly?: boolean | undefined;
  /** Drawn in the opposite mode. */
  inverse?: boolean | undefined;
  isInvalid?: boolean | undefined;
  isTransparent?: boolean | undefined;
  size?: TextInputContainerProps['size'] | undefined;
  placeholder?: string | undefined;
  autocomplete?: string | undefined;
  autoFocus?: boolean | undefined;
  'aria-label'?: string | undefined;
  'aria-labelledby'?: string | undefined;
  'data-testid'?: string | undefined;
}

/** A field for a date that is typed, or picked from a calendar. */
export function DatePickerInput(props: DatePickerInputProps) {
  return <DateField {...props} selection={{ kind: 'single', date: props.value }} />;
}
DatePickerInput.displayName = 'DatePickerInput';

interface DateFieldProps extends DatePickerInputProps {
  selection: PickerSelection;
}

/** The same for any calendar. */
export function DateField({
  value,
  onChange,
  onSelection,
  selection,
  format = 'L/d/y',
  id,
  disabled = false,
  readonly = false,
  inverse = false,
  isInvalid = false,
  isTransparent = false,
  size = 'medium',
  placeholder,
  autocomplete,
  autoFocus,
  'aria-label': label,
  'aria-labelledby': labelledBy,
  'data-testid': testId,
  ...picker
}: DateFieldProps) {
  const frameRef = useRef<HTMLDivElement>(null);
  const inverseClass = useInverseClass(inverse);
  const { text, setText, commit, report } = useDateText({
    value,
    onChange,
    format,
    // Only the settings are passed, not the selection, so a typed start of a range may lie after
    // its end.
    isBlocked: (date) => isUnavailable(date, picker),
  });
  // A disabled or readonly field still commits its text but doesn't open the calendar.
  const canOpen = !disabled && !readonly;

  const fieldHandlers = ({ show }: PopoverHandles) => {
    const commitAndOpen = () => {
      // The date comes from `commit` and not from `value`, which is still the old one until the
      // owner renders again. An empty field opens on today.
      const date = commit();
      if (canOpen) show(date ?? new Date());
    };
    return {
      commitAndOpen,
      onKeyDown(event: KeyboardEvent) {
        if (event.nativeEvent.isComposing) return;
        if (event.key !== ' ' && event.key !== 'Enter') return;
        // No date has a space, and Enter must neither send a form nor press the day that it focuses.
        event.preventDefault();
        // A key held down repeats, and only its first press counts.
        if (event.key === 'Enter' && !event.repeat) commitAndOpen();
      },
      onKeyUp(event: KeyboardEvent) {
        // Space acts when it comes up. Were the focus moved on the way down, the key would come up
        // over a day of the calendar.
        if (event.key === ' ') commitAndOpen();
      },
    };
  };

  return (
    <CalendarPicker
      isBlock
      {...picker}
      selection={selection}
      anchorRef={frameRef}
      onSelection={(picked) => {
        // This doesn't write the text: that follows once the owner hands the new value back.
        // `onSelection` is called even for the day already held, which `report` leaves out.
        report(picked.selectedDate);
        onSelection?.(picked);
      }}
    >
      {(popover) => {
        const { commitAndOpen, onKeyDown, onKeyUp } = fieldHandlers(popover);
        // The click of a plain trigger is taken out, as the field has its own below, and so is the
        // expanded state, which a textbox doesn't support.
        const {
          onClick: _toggle,
          'aria-expanded': _expanded,
          ...triggerProps
        } = popover.getTriggerProps({ onKeyDown });
        return (
          <TextInput.Container
            ref={frameRef}
            size={size}
            isInvalid={isInvalid}
            isTransparent={isTransparent}
            disabled={disabled}
            className={joinClasses('tvm-DatePickerInput', inverseClass)}
          >
            <TextInput.Accessory position="start" onClick={commitAndOpen}>
              <UIIcon src={CalendarGlyph} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              {...triggerProps}
              id={id}
              value={text}
              disabled={disabled}
              readOnly={readonly}
              placeholder={placeholder}
              autoComplete={autocomplete}
              autoFocus={autoFocus}
              aria-label={label}
              aria-labelledby={labelledBy}
              aria-invalid={isInvalid || undefined}
              data-testid={testId}
              onChange={({ currentTarget }) => setText(currentTarget.value)}
              // The keyboard stays here, or nobody could click into the field to type.
              onClick={() => {
                if (canOpen) popover.show(null);
              }}
              onKeyUp={onKeyUp}
              onBlur={commit}
            />
          </TextInput.Container>
        );
      }}
    </CalendarPicker>
  );
}

interface DateTextOptions {
  value: Date | null;
  onChange: ((date: Date | null) => void) | undefined;
  format: DateFormat;
  isBlocked: (date: Date) => boolean;
}

/** The text of a date while it is typed, and what becomes of it. */
function useDateText({ value, onChange, format, isBlocked }: DateTextOptions) {
  // Texts are compared and not dates: a new `Date` for the same day must not wipe out what is
  // being typed. With 3/7/2025 as the value, a half-typed "3/" outlives such a render.
  const valueText = dateToText(value, format);
  const [text, setText] = useState(valueText);
  const [knownValueText, setKnownValueText] = useState(valueText);
  // Set while rendering, so the old text isn't painted first with the new value.
  if (knownValueText !== valueText) {
    setKnownValueText(valueText);
    setText(valueText);
  }

  // The owner may take a while to hand a new value back, and hears of it only once.
  const reported = useRef(value);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another date shows in another text
  useLayoutEffect(() => {
    reported.current = value;
  }, [valueText]);

  function report(date: Date | null) {
    // Opening the calendar moves the focus and blurs the field, which commits the same text again,
    // perhaps before the owner has rendered. The date last reported stops the second call.
    if (isSameDay(date, reported.current)) return;
    reported.current = date;
    onChange?.(date);
  }

  /** Takes the text as the date, if it is one that can be picked, and tells the date. */
  function commit(): Date | null {
    const isEmpty = text.trim() === '';
    const date = isEmpty ? null : textToDate(text, format);
    // Text that can't be read and a blocked date end alike: with 6/12/2025 as the value,
    // "2/30/2025" turns back into "6/12/2025". Nothing is reported, and the calendar can open on
    // the old date. Empty text is no mistake but clears the date.
    if (!isEmpty && (!date || isBlocked(date))) {
      setText(valueText);
      return value;
    }
    // Needed even if the day stays the same, since `valueText` then doesn't change: " 03/07/25 "
    // becomes "3/7/2025".
    setText(dateToText(date, format));
    report(date);
    return date;
  }

  return { text, setText, commit, report };
}
