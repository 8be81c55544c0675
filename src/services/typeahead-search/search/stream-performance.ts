import { defer, finalize, type MonoTypeOperatorFunction, tap } from 'rxjs';

/** How a stream has done. Times are milliseconds from its subscription, -1 for what never came. */
export interface StreamPerformance {
  completed: boolean;
  failed: boolean;
  duration: number;
  emissions: number;
  first: number;
  last: number;
  /** Whether nobody wanted the rest. */
  cancelled: boolean;
}

/** Reports once for each subscription, when it ends. */
export function trackStreamPerformance<Value>(
  report: (performance: StreamPerformance) => void,
): MonoTypeOperatorFunction<Value> {
  return (source$) =>
    defer(() => {
      const start = performance.now();
      const record = { completed: false, failed: false, emissions: 0, first: -1, last: -1 };
      return source$.pipe(
        tap({
          next() {
            record.last = performance.now() - start;
            if (record.emissions++ === 0) record.first = record.last;
          },
          error() {
            record.failed = true;
          },
          complete() {
            record.completed = true;
          },
        }),
        finalize(() => {
          const duration = performance.now() - start;
          report({ ...record, duration, cancelled: !record.completed && !record.failed });
        }),
      );
    });
}
