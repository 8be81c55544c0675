import {
  exhaustMap,
  filter,
  from,
  fromEvent,
  interval,
  lastValueFrom,
  map,
  merge,
  take,
  takeUntil,
} from 'rxjs';

const intervalMs = 5000;
const limitMs = 180_000;

/** Each time that the user looks at this page again. */
export const userIsBack$ = merge(
  fromEvent(window, 'focus'),
  fromEvent(document, 'visibilitychange').pipe(
    filter(() => document.visibilityState === 'visible'),
  ),
);

/** Resolves when the user looks at this page again, or the signal aborts. */
export async function whenLookedAt(signal: AbortSignal): Promise<void> {
  if (document.hasFocus() || signal.aborted) return;
  await lastValueFrom(merge(userIsBack$, fromEvent(signal, 'abort')).pipe(take(1)));
}

/**
 * Checks every five seconds for three minutes. Gives the milliseconds after which it found something;
 * undefined when it didn't, or was aborted. A check that fails has found nothing.
 */
export async function pollInBackground(
  check: () => Promise<boolean>,
  signal: AbortSignal,
): Promise<number | undefined> {
  if (signal.aborted) return undefined;
  const found = interval(intervalMs).pipe(
    take(limitMs / intervalMs),
    exhaustMap((count) =>
      from(check().catch(() => false)).pipe(
        filter(Boolean),
        map(() => (count + 1) * intervalMs),
      ),
    ),
    take(1),
    takeUntil(fromEvent(signal, 'abort')),
  );
  return lastValueFrom(found, { defaultValue: undefined });
}
