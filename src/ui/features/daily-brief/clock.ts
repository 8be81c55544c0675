import { atom } from 'jotai';
import { daysSince } from '#i18n/time-text.ts';

const minuteMs = 60_000;

/**
 * Milliseconds since the epoch, as of the last minute in which the page could be seen. After a night or a
 * weekend it is right as soon as somebody looks.
 */
export const nowAtom = atom(Date.now());
nowAtom.onMount = (set) => {
  const look = () => {
    if (document.visibilityState === 'visible') set(Date.now());
  };
  look();
  const timer = setInterval(look, minuteMs);
  document.addEventListener('visibilitychange', look);
  window.addEventListener('focus', look);
  return () => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', look);
    window.removeEventListener('focus', look);
  };
};

/** Whole minutes from now, rounded up: what begins in 20 seconds begins in a minute. */
export function minutesUntil(time: number, now: number): number {
  return Math.ceil((time - now) / minuteMs);
}

export function isOfEarlierDay(time: number, now: number): boolean {
  return daysSince(new Date(time), new Date(now)) > 0;
}
