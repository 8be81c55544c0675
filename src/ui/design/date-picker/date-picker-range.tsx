/*
 * Lets separate calendars and fields edit the two ends of one range, which the owner holds.
 * `DatePickerRange` puts the range, the shared settings and `change` into a context; each part
 * reads them and is bound to one end. A date from any part goes through `change`, which works out
 * the whole range and reports it before the part's own callback runs. Outside a range a part draws
 * nothing and warns.
 */
import { createContext, type ReactNode, useContext, useEffect } from 'react';
import { CalendarPicker } from './calendar-picker.tsx';
import type { DatePickerProps } from './date-picker.tsx';
import { DateField, type DatePickerInputProps } from './date-picker-input.tsx';
import {
  changeRange,
  type DateRange,
  type DateSelection,
  type FocusedInput,
} from './date-selection.ts';
import type { PickerSettings } from './picker-settings.ts';

/**
 * What is left out here is given to each part, so two calendars of a range can differ in their
 * disabled days or first weekday.
 */
type SharedSettings = Omit<
  PickerSettings,
  'id' | 'onSelection' | 'onDateFocus' | 'onToggle' | 'disabledDays' | 'firstDayOfWeek'
>;

export interface DatePickerRangeProps extends SharedSettings {
  selectedRange: readonly [start: Date | null, end: Date | null];
  onSelection?: ((selection: DateSelection) => void) | undefined;
  /** Any of `DatePickerRange.Start`, `.End`, `.StartInput` and `.EndInput`. */
  children?: ReactNode;
}

/**
 * Made anew in each render, so `change` works on the range that the owner passed last.
 */
interface RangeContextValue {
  range: DateRange;
  settings: SharedSettings;
  /** Reports the range with another start or end. */
  change: (changedEnd: FocusedInput, date: Date | null) => DateSelection;
}

/**
 * Null marks a part that stands outside a range.
 */
const RangeContext = createContext<RangeContextValue | null>(null);

/** Couples a picker for the start of a range with one for its end. */
export function DatePickerRange({
  selectedRange: [startDate, endDate],
  onSelection,
  yearDropdownAriaLabel = 'Year',
  children,
  ...settings
}: DatePickerRangeProps) {
  const range = { startDate, endDate };
  const context: RangeContextValue = {
    range,
    settings: { ...settings, yearDropdownAriaLabel },
    change(changedEnd, date) {
      // `changeRange` keeps the ends in order: a start of 12 June 2099 over an earlier end makes
      // both ends 12 June.
      const selection = changeRange(range, changedEnd, date);
      onSelection?.(selection);
      // Returned so that a calendar can hand the same selection to its own `onSelection`.
      return selection;
    },
  };
  return <RangeContext value={context}>{children}</RangeContext>;
}
DatePickerRange.displayName = 'DatePickerRange';
// The parts are function declarations and thus hoisted, so they can be attached above the place
// where they are written.
DatePickerRange.Start = Start;
DatePickerRange.End = End;
DatePickerRange.StartInput = StartInput;
DatePickerRange.EndInput = EndInput;

type RangeCalendarProps = Omit<DatePickerProps, 'selectedDate' | 'focusedInput'>;
type RangeInputProps = Omit<DatePickerInputProps, 'value'>;

function Start(props: RangeCalendarProps) {
  const context = useRangeContext('Start');
  return context && <RangeCalendar {...props} context={context} focusedInput="startDate" />;
}
Start.displayName = 'Start';

function End(props: RangeCalendarProps) {
  const context = useRangeContext('End');
  return context && <RangeCalendar {...props} context={context} focusedInput="endDate" />;
}
End.displayName = 'End';

function StartInput(props: RangeInputProps) {
  const context = useRangeContext('StartInput');
  return context && <RangeInput {...props} context={context} focusedInput="startDate" />;
}
StartInput.displayName = 'StartInput';

function EndInput(props: RangeInputProps) {
  const context = useRangeContext('EndInput');
  return context && <RangeInput {...props} context={context} focusedInput="endDate" />;
}
EndInput.displayName = 'EndInput';

interface RangePartProps {
  context: RangeContextValue;
  focusedInput: FocusedInput;
}

function RangeCalendar({
  context: { range, settings, change },
  focusedInput,
  onSelection,
  ...others
}: RangeCalendarProps & RangePartProps) {
  // The settings of a part come after the shared ones and win, but the selection comes last, so a
  // part can't replace its end of the range.
  return (
    <CalendarPicker
      {...settings}
      {...others}
      selection={{ kind: 'range', focusedInput, ...range }}
      onSelection={({ selectedDate }) => {
        // Just the picked day is taken over; the range is worked out again from it, in the same
        // way as for a typed date.
        const selection = change(focusedInput, selectedDate);
        onSelection?.(selection);
      }}
    />
  );
}

function RangeInput({
  context: { range, settings, change },
  focusedInput,
  onChange,
  ...others
}: RangeInputProps & RangePartProps) {
  // Typed and picked dates both arrive through `onChange`, which the field doesn't call for the
  // day it already has. A calendar part, in contrast, reports such a pick again.
  return (
    <DateField
      {...settings}
      {...others}
      value={range[focusedInput]}
      selection={{ kind: 'range', focusedInput, ...range }}
      onChange={(date) => {
        change(focusedInput, date);
        onChange?.(date);
      }}
    />
  );
}

function useRangeContext(name: string): RangeContextValue | null {
  const context = useContext(RangeContext);
  // The effect depends on this flag and not on the context, a new object in each render, which
  // would run it again and again.
  const isMissing = context === null;
  useEffect(() => {
    if (isMissing) {
      console.warn(`DatePickerRange.${name} should only be used within a DatePickerRange.`);
    }
  }, [isMissing, name]);
  return context;
}
