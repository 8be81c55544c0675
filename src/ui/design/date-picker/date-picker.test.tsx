/*
 * Works the pickers with clicks and keys and checks what they show, where the focus goes and what
 * they report. The pickers are controlled, so small owners such as `Single` and `Field` hold the
 * value and hand each report back; without them a pick would change nothing on the page. Calls are
 * also passed on to a mock, whose exact list shows that nothing is reported twice. Closing is
 * polled for, as a calendar may stay on the page a little after it loses the focus.
 */
import { useState } from 'react';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { DateInputWithPicker } from './date-input-with-picker.tsx';
import { DatePicker, type DatePickerProps } from './date-picker.tsx';
import { DatePickerInput } from './date-picker-input.tsx';
import { DatePickerRange } from './date-picker-range.tsx';
import type { DateRange, DateSelection } from './date-selection.ts';

/**
 * One label is a string and the other an element, to cover both kinds.
 */
const labels = { withPreviousLabel: 'Previous month', withNextLabel: <b>Next month</b> };
/**
 * Exact, or the 5 would also find the 15 and the 25.
 */
const day = (name: number) => page.getByRole('button', { name: String(name), exact: true });
const calendar = page.getByTestId('tvmDatePicker');
const june = (date: number) => new Date(2025, 5, date);

/**
 * Takes the date of its props just as a start; later ones come from picks.
 */
function Single({ onSelection, ...props }: DatePickerProps) {
  const [date, setDate] = useState(props.selectedDate);
  return (
    <DatePicker
      {...labels}
      {...props}
      selectedDate={date}
      onSelection={(selection) => {
        setDate(selection.selectedDate);
        onSelection?.(selection);
      }}
    />
  );
}

it('is walked through by arrow keys, over blocked days and into the next month', async () => {
  const onSelection = vi.fn();
  await renderInTheme(
    <Single selectedDate={june(28)} disabledDays={[june(29)]} onSelection={onSelection} />,
  );
  // Brings the focus into the calendar. The click also picks the day, and that call is cleared
  // away before the keys are tested.
  await day(28).click();
  onSelection.mockClear();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(day(29)).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  // The blocked 29th takes the focus like any other day but can't be picked.
  expect(onSelection).not.toHaveBeenCalled();
  // Back to 28 June, then seven days on: 35 - 30 = 5 July, so the calendar has to turn the page as
  // well.
  await userEvent.keyboard('{ArrowLeft}{ArrowDown}');
  await expect.element(day(5)).toHaveFocus();
  await expect.element(page.getByText('July 2025')).toBeVisible();
  await userEvent.keyboard(' ');
  const picked = new Date(2025, 6, 5);
  // For a single date the start, the end and the picked day are all the same.
  expect(onSelection.mock.calls).toEqual([
    [{ startDate: picked, endDate: picked, selectedDate: picked }],
  ]);
  await expect.element(day(5)).toHaveAttribute('aria-pressed', 'true');
});

it('shows other months and years', async () => {
  await renderInTheme(
    <Single selectedDate={june(12)} hasYearDropdown yearDropdownAriaLabel="Year" />,
  );
  await page.getByRole('button', { name: 'Next month' }).click();
  await expect.element(page.getByText('July 2025')).toBeVisible();
  const years = page.getByRole('combobox', { name: 'Year' });
  const offered = [...years.element().querySelectorAll('option')].map(({ value }) => value);
  // Ten years before 2025, ten after it and 2025 itself make 21.
  expect([offered.length, offered[0], offered.at(-1)]).toEqual([21, '2015', '2035']);
  await years.selectOptions('2019');
  await expect.element(page.getByText('July 2019')).toBeVisible();
  // The focus is still on the years, and the next arrow key leads from a button to the days.
  await page.getByRole('button', { name: 'Previous month' }).click();
  // No day has the focus yet, so the arrow goes to the first of the month shown and not seven days
  // on.
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(day(1)).toHaveFocus();
});

it('opens from its trigger and gives the focus back', async () => {
  const onToggle = vi.fn();
  await renderInTheme(
    <Single selectedDate={june(12)} onToggle={onToggle}>
      {({ getTriggerProps }) => (
        <button type="button" {...getTriggerProps()}>
          Due
        </button>
      )}
    </Single>,
  );
  const trigger = page.getByRole('button', { name: 'Due' });
  // The order matters: Escape leaves the 12th selected for the second pass, which then picks the
  // 13th.
  for (const close of ['{Escape}', '{ArrowRight}{Enter}']) {
    await trigger.click();
    await expect.element(page.getByRole('dialog', { name: 'June 2025' })).toBeVisible();
    await expect.element(day(12)).toHaveFocus();
    await userEvent.keyboard(close);
    await expect.element(trigger).toHaveFocus();
    await expect.poll(() => calendar.query()).toBeNull();
  }
  // One call for each opening and closing, whichever way it was closed.
  expect(onToggle.mock.calls.map(([{ isOpen }]) => isOpen)).toEqual([true, false, true, false]);

  await trigger.click();
  // The 13th was picked in the second pass, and the calendar opens on it.
  await expect.element(day(13)).toHaveFocus();
  // A press outside lands on a layer of its own, here at a point away from the calendar.
  await page.getByTestId('tvmClickOutsideisActiveLayer').click({ position: { x: 900, y: 700 } });
  await expect.poll(() => calendar.query()).toBeNull();
});

/**
 * A field for the start next to a calendar for the end, so both kinds of parts work on one range.
 */
function Range({
  initial,
  onSelection,
}: {
  initial: DateRange;
  onSelection: (selection: DateSelection) => void;
}) {
  const [range, setRange] = useState(initial);
  return (
    <DatePickerRange
      {...labels}
      selectedRange={[range.startDate, range.endDate]}
      onSelection={(selection) => {
        setRange(selection);
        onSelection(selection);
      }}
    >
      <DatePickerRange.StartInput aria-label="From" />
      <DatePickerRange.End />
    </DatePickerRange>
  );
}

it('keeps a range in order', async () => {
  const onSelection = vi.fn();
  await renderInTheme(
    <Range initial={{ startDate: null, endDate: null }} onSelection={onSelection} />,
  );
  await calendar.getByRole('button', { name: '10', exact: true }).click();
  const [first] = onSelection.mock.lastCall ?? [];
  // Without a selection the calendar shows the current month, so the exact date isn't known here.
  expect(first).toMatchObject({ startDate: null, endDate: expect.any(Date) });

  const from = page.getByRole('textbox', { name: 'From' });
  // Far enough ahead to lie after the end just picked. Filling in the text doesn't click the
  // field, so its own calendar stays closed and `day` finds the buttons of one calendar.
  await from.fill('6/12/2099');
  await userEvent.tab();
  const start = new Date(2099, 5, 12);
  // The end was earlier than the new start and moves up to it.
  expect(onSelection).toHaveBeenLastCalledWith({
    startDate: start,
    endDate: start,
    selectedDate: start,
  });
  // The 11th would end the range before its start on the 12th.
  await expect.element(day(11)).toBeDisabled();
  await day(14).click();
  // Between the 12th and the 14th, the 13th is inside the selection but not one of its edges.
  await expect.element(day(13)).toHaveClass('tvm-DatePicker-day--selected');
  await expect.element(day(13)).not.toHaveClass('tvm-DatePicker-day--selectedEdge');
});

/**
 * Blocks the 13th of every month, which gives a date that can be read but not taken.
 */
function Field({ onChange }: { onChange: (date: Date | null) => void }) {
  const [value, setValue] = useState<Date | null>(june(12));
  return (
    <DatePickerInput
      {...labels}
      aria-label="Due"
      value={value}
      isDateBlocked={(date) => date.getDate() === 13}
      onChange={(date) => {
        onChange(date);
        setValue(date);
      }}
    />
  );
}

it('takes a typed date once, and restores the last one after a wrong one', async () => {
  const onChange = vi.fn();
  await renderInTheme(<Field onChange={onChange} />);
  const field = page.getByRole('textbox', { name: 'Due' });
  // The first is no date at all, the second a blocked one; the field treats them alike.
  for (const wrong of ['2/30/2025', '6/13/2025']) {
    await field.fill(wrong);
    await userEvent.keyboard('{Enter}');
    await expect.element(field).toHaveValue('6/12/2025');
    // The calendar opens on the last good date, not on today.
    await expect.element(day(12)).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await expect.element(field).toHaveFocus();
    await expect.poll(() => calendar.query()).toBeNull();
  }
  expect(onChange).not.toHaveBeenCalled();

  // A click opens the calendar, and the text can still be changed.
  await field.click();
  await expect.element(calendar).toBeVisible();
  await field.fill('7/4/2025');
  // Space takes the typed date and moves the focus from the field to its day.
  await userEvent.keyboard(' ');
  await expect.element(day(4)).toHaveFocus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await expect.element(field).toHaveValue('7/5/2025');
  await expect.element(field).toHaveFocus();
  await field.fill('');
  await userEvent.tab();
  // Typed, picked and cleared, once each, although the field commits the 4th again when it loses
  // the focus to the calendar.
  expect(onChange.mock.calls).toEqual([[new Date(2025, 6, 4)], [new Date(2025, 6, 5)], [null]]);
});

/**
 * The calendar has a fixed date and no `onSelection`, so pressing a day here just moves the focus.
 */
function FormField({ onCommit }: { onCommit: () => void }) {
  const [text, setText] = useState('');
  const [isOpen, setIsOpen] = useState(false);
  return (
    <DateInputWithPicker
      rolePrefix="after"
      id="after"
      label="After"
      value={text}
      setValue={setText}
      open={isOpen}
      setOpen={setIsOpen}
      onCommit={onCommit}
      Picker={<DatePicker {...labels} selectedDate={june(12)} />}
    />
  );
}

it('shows a calendar beside a field of a form while that is written in', async () => {
  const onCommit = vi.fn();
  // The calendar stands above the field and needs room there.
  await renderInTheme(
    <div style={{ paddingTop: 400 }}>
      <FormField onCommit={onCommit} />
      <p>outside</p>
    </div>,
  );
  const field = page.getByRole('textbox', { name: 'After' });
  await field.click();
  await expect.element(calendar).toBeVisible();
  // The keys reach the field because opening its calendar leaves the focus where it is.
  await userEvent.keyboard('6/1/2025{Enter}');
  await expect.element(field).toHaveValue('6/1/2025');
  // Checked before the next click, which takes the focus from the field and commits once more.
  expect(onCommit).toHaveBeenCalledOnce();
  await day(13).click();
  await expect.element(day(13)).toHaveFocus();
  // Pressed on a day and not in the field, so here it is the popover that asks to close, and the
  // focus has to return.
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveFocus();
  await expect.poll(() => calendar.query()).toBeNull();
  await field.click();
  await expect.element(calendar).toBeVisible();
  await page.getByText('outside').click();
  await expect.poll(() => calendar.query()).toBeNull();
});
