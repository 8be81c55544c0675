import { isEarlierDay, isSameDay } from './calendar-days.ts';

export type FocusedInput = 'startDate' | 'endDate';

export interface DateRange {
  startDate: Date | null;
  endDate: Date | null;
}

/** What a picker reports. */
export interface DateSelection extends DateRange {
  /** The day that was picked. */
  selectedDate: Date | null;
}

/** What a calendar shows as selected, and which end of a range it picks. */
export type PickerSelection =
  | { kind: 'single'; date: Date | null }
  | ({ kind: 'range'; focusedInput: FocusedInput } & DateRange);

export interface BlockedDays {
  disabledDays?: readonly Date[] | undefined;
  isDateBlocked?: ((date: Date) => boolean) | undefined;
}

export function rangeOf(selection: PickerSelection): DateRange {
  if (selection.kind === 'range') return selection;
  return { startDate: selection.date, endDate: selection.date };
}

/** The day that the next pick replaces. */
export function pickedDay(selection: PickerSelection): Date | null {
  return selection.kind === 'single' ? selection.date : selection[selection.focusedInput];
}

/** The day whose month a calendar shows first. */
export function dayInView(selection: PickerSelection): Date {
  const { startDate, endDate } = rangeOf(selection);
  return pickedDay(selection) ?? startDate ?? endDate ?? new Date();
}

export function isInRange(date: Date, { startDate, endDate }: DateRange): boolean {
  if (isSameDay(date, startDate) || isSameDay(date, endDate)) return true;
  if (!startDate || !endDate) return false;
  return isEarlierDay(startDate, date) && isEarlierDay(date, endDate);
}

export function isUnavailable(date: Date, { disabledDays = [], isDateBlocked }: BlockedDays) {
  return disabledDays.some((day) => isSameDay(day, date)) || (isDateBlocked?.(date) ?? false);
}

/** Whether a day can't be picked. A selected day always can. */
export function isDayBlocked(
  date: Date,
  selection: PickerSelection,
  blockedDays: BlockedDays,
): boolean {
  if (isInRange(date, rangeOf(selection))) return false;
  if (isUnavailable(date, blockedDays)) return true;
  if (selection.kind === 'single') return false;
  const { focusedInput, startDate, endDate } = selection;
  if (focusedInput === 'endDate') return startDate !== null && isEarlierDay(date, startDate);
  return endDate !== null && isEarlierDay(endDate, date);
}

export function pickDay(date: Date, selection: PickerSelection): DateSelection {
  if (selection.kind === 'single') return { startDate: date, endDate: date, selectedDate: date };
  const { startDate, endDate, focusedInput } = selection;
  return focusedInput === 'startDate'
    ? { startDate: date, endDate: endDate ?? date, selectedDate: date }
    : { startDate, endDate: date, selectedDate: date };
}

/** The range with another start or end. The other end moves along rather than being passed. */
export function changeRange(
  { startDate, endDate }: DateRange,
  changedEnd: FocusedInput,
  date: Date | null,
): DateSelection {
  if (changedEnd === 'startDate') {
    const isPassed = date !== null && endDate !== null && isEarlierDay(endDate, date);
    return { startDate: date, endDate: isPassed ? date : endDate, selectedDate: date };
  }
  const isPassed = date !== null && startDate !== null && isEarlierDay(date, startDate);
  return { startDate: isPassed ? date : startDate, endDate: date, selectedDate: date };
}
