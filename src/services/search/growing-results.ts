import { merge, type Observable, scan, startWith, takeUntil, tap, timer } from 'rxjs';
import type { FoundResult } from './contract.ts';
import { log } from './search-telemetry.ts';

/**
 * All that some sources have found so far: nothing at first, and again each time when one answers.
 * Who hasn't answered within the time is left out.
 */
export function growingResults(
  answers: readonly Observable<readonly FoundResult[]>[],
  { timeLimitMs, warning }: { timeLimitMs: number; warning: string },
): Observable<readonly FoundResult[]> {
  const timeIsUp$ = timer(timeLimitMs).pipe(tap(() => log.warnRemoteNoPii(warning)));
  return merge(...answers).pipe(
    scan((all: readonly FoundResult[], results) => [...all, ...results], []),
    takeUntil(timeIsUp$),
    startWith([]),
  );
}
