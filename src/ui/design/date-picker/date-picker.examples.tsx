/*
 * Shows the date pickers in the ways they are meant to be used: calendars in place, a text field,
 * a popover with its own trigger, and a form field with a calendar. Each example is the owner of
 * its value: it keeps the date, range or text in state and feeds back what the picker reports.
 * Most start in March 2025 rather than today, so they look the same on any day.
 */
import { useState } from 'react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { DateInputWithPicker } from './date-input-with-picker.tsx';
import { DatePicker } from './date-picker.tsx';
import { DatePickerInput } from './date-picker-input.tsx';
import { DatePickerRange } from './date-picker-range.tsx';
import type { DateRange } from './date-selection.ts';
import { dateToText } from './date-text.ts';

const monthButtons = { withPreviousLabel: 'Previous month', withNextLabel: 'Next month' };
const row = { display: 'flex', alignItems: 'flex-start', gap: 16 };

export const examples: Examples = {
  Calendars: () => (
    <div style={row}>
      <SingleDate />
      <Range />
    </div>
  ),
  Fields: () => (
    <div style={row}>
      <DateField />
      <PopoverDate />
      <FormField />
    </div>
  ),
};

function SingleDate() {
  // Months count from 0, so this is 12 March.
  const [date, setDate] = useState<Date | null>(new Date(2025, 2, 12));
  return (
    <DatePicker
      {...monthButtons}
      selectedDate={date}
      onSelection={({ selectedDate }) => setDate(selectedDate)}
      isDateBlocked={(day) => day.getDay() === 0}
      hasYearDropdown
      yearDropdownAriaLabel="Year"
    />
  );
}

/**
 * Draws just the calendar for the end. It can't move the start of 5 March directly, yet shows the
 * whole range.
 */
function Range() {
  const [range, setRange] = useState<DateRange>({
    startDate: new Date(2025, 2, 5),
    endDate: new Date(2025, 2, 19),
  });
  // `setRange` takes the reported selection as it is, since that has both ends of a range. The
  // first weekday is a setting of the part, not of the group.
  return (
    <DatePickerRange
      {...monthButtons}
      selectedRange={[range.startDate, range.endDate]}
      onSelection={setRange}
    >
      <DatePickerRange.End firstDayOfWeek={1} />
    </DatePickerRange>
  );
}

function DateField() {
  const [date, setDate] = useState<Date | null>(new Date(2025, 2, 12));
  return <DatePickerInput {...monthButtons} aria-label="Due" value={date} onChange={setDate} />;
}

function PopoverDate() {
  // Without a date the text is empty, and the button falls back to "Any day".
  const [date, setDate] = useState<Date | null>(null);
  return (
    <DatePicker
      {...monthButtons}
      selectedDate={date}
      onSelection={({ selectedDate }) => setDate(selectedDate)}
    >
      {({ getTriggerProps }) => (
        <Button variant="opacity" withDropdownIcon {...getTriggerProps()}>
          {dateToText(date, 'L/d/y') || 'Any day'}
        </Button>
      )}
    </DatePicker>
  );
}

/**
 * The text is the value here, not a date. Nothing reads it back, so the calendar has no selected
 * day whatever is typed.
 */
function FormField() {
  const [text, setText] = useState('');
  const [isOpen, setIsOpen] = useState(false);
  return (
    <DateInputWithPicker
      rolePrefix="updated-after"
      id="example-updated-after"
      label="Updated after"
      value={text}
      setValue={setText}
      open={isOpen}
      setOpen={setIsOpen}
      onCommit={() => {}}
      Picker={
        <DatePicker
          {...monthButtons}
          selectedDate={null}
          onSelection={({ selectedDate }) => {
            // A picked day has to be written out as text, in the month/day/year order of the other
            // examples.
            setText(dateToText(selectedDate, 'L/d/y'));
            // The open state belongs to this component, so a pick closes the calendar only because
            // of this line.
            setIsOpen(false);
          }}
        />
      }
    />
  );
}
