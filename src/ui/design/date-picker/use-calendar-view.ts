import { useState } from 'react';
import { isSameDay, isSameMonth, startOfMonth } from './calendar-days.ts';
import { dayInView, type PickerSelection } from './date-selection.ts';

export interface CalendarView {
  /** The first day of the month in view. */
  month: Date;
  /** The day that has the focus, or gets it as soon as it is drawn. */
  focusedDay: Date | null;
  /** Shows the month of the day as well. */
  focusDay: (day: Date) => void;
  leaveDay: (day: Date) => void;
  showMonth: (month: Date) => void;
}

/** Which month a calendar shows, and where its focus is. It follows what is selected. */
export function useCalendarView(selection: PickerSelection): CalendarView {
  const wantedDay = dayInView(selection);
  const [followedDay, setFollowedDay] = useState(wantedDay);
  const [month, setMonth] = useState(() => startOfMonth(wantedDay));
  const [focusedDay, setFocusedDay] = useState<Date | null>(null);

  if (!isSameDay(followedDay, wantedDay)) {
    setFollowedDay(wantedDay);
    setMonth(startOfMonth(wantedDay));
    if (focusedDay && !isSameMonth(focusedDay, wantedDay)) setFocusedDay(null);
  }

  return {
    month,
    focusedDay,
    focusDay(day) {
      setFocusedDay(day);
      setMonth(startOfMonth(day));
    },
    leaveDay(day) {
      setFocusedDay((current) => (isSameDay(current, day) ? null : current));
    },
    showMonth(shown) {
      setMonth(startOfMonth(shown));
      setFocusedDay(null);
    },
  };
}
