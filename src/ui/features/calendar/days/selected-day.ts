import { atom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { currentTimeAtom } from './current-time.ts';
import { type DateKey, toDateKey } from './dates.ts';

const log = tagged('calendar');

/** Who comes back after so long looks for today, not for the day that they had looked up. */
const awayMs = 30 * 60_000;

export interface SelectedCalendarDate {
  /** When the day was chosen, in milliseconds since the epoch. */
  lastUpdated: number;
  selectedDateKey: DateKey;
}

const storedDateAtom = atom<SelectedCalendarDate>({
  lastUpdated: Date.now(),
  selectedDateKey: toDateKey(new Date()),
});

export const selectedDayAtom = atom(
  (get) => get(storedDateAtom).selectedDateKey,
  (_get, set, selectedDateKey: DateKey) =>
    set(storedDateAtom, { lastUpdated: Date.now(), selectedDateKey }),
);

const todayAtom = atom((get) => toDateKey(new Date(get(currentTimeAtom))));

/** Shows today when the calendar opens, when a new day begins and when the user comes back. */
export function useSyncSelectedDate(): void {
  const select = useSetAtom(selectedDayAtom);
  const today = useAtomValue(todayAtom);

  useEffect(() => {
    log.debug('Updated selected date key to', today);
    select(today);
  }, [select, today]);

  useEffect(() => {
    let leftAt = Number.POSITIVE_INFINITY;
    const leave = () => {
      leftAt = Date.now();
    };
    const comeBack = () => {
      if (Date.now() - leftAt >= awayMs) select(toDateKey(new Date()));
      leftAt = Number.POSITIVE_INFINITY;
    };
    window.addEventListener('blur', leave);
    window.addEventListener('focus', comeBack);
    return () => {
      window.removeEventListener('blur', leave);
      window.removeEventListener('focus', comeBack);
    };
  }, [select]);
}
