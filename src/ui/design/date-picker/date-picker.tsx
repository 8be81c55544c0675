import type { ReactNode } from 'react';
import { CalendarPicker } from './calendar-picker.tsx';
import type { FocusedInput } from './date-selection.ts';
import type { DatePickerHandles } from './picker-popover.tsx';
import type { PickerSettings } from './picker-settings.ts';

export interface DatePickerProps extends PickerSettings {
  /** Null for none; today when absent. */
  selectedDate?: Date | null | undefined;
  /** Of a range whose start and end are the same day: which one the calendar picks. */
  focusedInput?: FocusedInput | undefined;
  /**
   * A function draws the trigger, and the calendar opens next to it:
   * `{({ getTriggerProps }) => <Button {...getTriggerProps()}>Due date</Button>}`. Without one the
   * calendar is always shown.
   */
  children?: ReactNode | ((popover: DatePickerHandles) => ReactNode);
}

/** A calendar to pick one day from. */
export function DatePicker({
  selectedDate = new Date(),
  focusedInput: _focusedInput,
  ...others
}: DatePickerProps) {
  return <CalendarPicker {...others} selection={{ kind: 'single', date: selectedDate }} />;
}
DatePicker.displayName = 'DatePicker';
