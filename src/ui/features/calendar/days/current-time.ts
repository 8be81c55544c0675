import { atom } from 'jotai';
import { Subject } from 'rxjs';

const minuteMs = 60_000;
const looks$ = new Subject<void>();

/**
 * What the whole page takes for the present, in milliseconds since the epoch: two places that count the
 * minutes until a meeting say the same. It is as of the last minute in which the page could be seen, and
 * right as soon as somebody looks after a night or a weekend.
 */
export const currentTimeAtom = atom(Date.now());
currentTimeAtom.onMount = (set) => {
  const look = () => {
    if (document.visibilityState === 'visible') set(Date.now());
  };
  look();
  const timer = setInterval(look, minuteMs);
  const looking = looks$.subscribe(look);
  document.addEventListener('visibilitychange', look);
  window.addEventListener('focus', look);
  return () => {
    clearInterval(timer);
    looking.unsubscribe();
    document.removeEventListener('visibilitychange', look);
    window.removeEventListener('focus', look);
  };
};

/** For who learns that the machine was asleep: timers go on where they stopped. */
export const lookAtClock = () => looks$.next();
