import { atom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { type DateKey, toDateKey } from './dates.ts';

const log = tagged('calendar');

const minuteMs = 60_000;
/** Who comes back after so long looks for today, not for the day that they had looked up. */
const awayMs = 30 * minuteMs;

export interface SelectedCalendarDate {
  /** When the day was chosen, in milliseconds since the epoch. */
  lastUpdated: number;
  selectedDateKey: DateKey;
}

/** What is shown counts from here, in milliseconds since the epoch. */
export const currentTimeAtom = atom(Date.now());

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
  const setCurrentTime = useSetAtom(currentTimeAtom);
  const today = useAtomValue(todayAtom);

  useEffect(() => {
    log.debug('Updated selected date key to', today);
    select(today);
  }, [select, today]);

  useEffect(() => {
    const lookAtClock = () => {
      const now = Date.now();
      log.debug('Updated current time stamp to', now);
      setCurrentTime(now);
    };
    let leftAt = Number.POSITIVE_INFINITY;
    const leave = () => {
      leftAt = Date.now();
    };
    const comeBack = () => {
      lookAtClock();
      if (Date.now() - leftAt >= awayMs) select(toDateKey(new Date()));
      leftAt = Number.POSITIVE_INFINITY;
    };
    lookAtClock();
    window.addEventListener('blur', leave);
    window.addEventListener('focus', comeBack);
    return () => {
      window.removeEventListener('blur', leave);
      window.removeEventListener('focus', comeBack);
    };
  }, [select, setCurrentTime]);
}

export function useCurrentTimeTicker(intervalMs = minuteMs): void {
  const setCurrentTime = useSetAtom(currentTimeAtom);
  useEffect(() => {
    const timer = setInterval(() => setCurrentTime(Date.now()), intervalMs);
    return () => clearInterval(timer);
  }, [intervalMs, setCurrentTime]);
}
