import {
  catchError,
  defer,
  EMPTY,
  exhaustMap,
  identity,
  ignoreElements,
  mergeMap,
  type Observable,
  type Subscription,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getJobIntervalOverride } from './job-interval-override.ts';

/** After a failure "degraded", after five in a row "outage", after a success "operational". */
export type PeriodicJobStatus = 'operational' | 'degraded' | 'outage';

export type PeriodicJob = () => Promise<unknown> | Observable<unknown>;

const failuresOfAnOutage = 5;

const log = tagged('periodic-jobs');
const schedules = new Map<string, Subscription>();
const statuses = new Map<string, PeriodicJobStatus>();
/** In a row. They outlive the registration: a job that is registered again isn't healthier. */
const failures = new Map<string, number>();

/**
 * Runs a job again and again, from now on or after a first interval, until it is unregistered. A
 * failed run is logged and changes the job's status, nothing else.
 *
 * With `withTimeout` a run is given up after a few intervals, and none starts before it has ended.
 * Without it a run may start beside another: a job that can't bear that has to see to it.
 */
export function registerPeriodicJob(
  name: string,
  intervalMs: number,
  runImmediately: boolean,
  job: PeriodicJob,
  withTimeout = true,
  verbose = false,
): void {
  const period = getJobIntervalOverride(name) ?? intervalMs;
  if (period === 0) return;
  if (schedules.has(name)) {
    const text = 'registering duplicate "%s" job, existing job will be unregistered';
    log.warnRemoteNoPii(text, name);
    unregisterPeriodicJob(name);
  }
  const timeLimitMs = withTimeout ? period * buildSettings.jobTimeLimitIntervals : undefined;
  const run = () => runOnce(name, job, timeLimitMs, verbose);
  const runs$ = timer(runImmediately ? 0 : period, period).pipe(
    // A run that hangs without a time limit may not keep the job from ever running again.
    withTimeout ? exhaustMap(run) : mergeMap(run),
  );
  schedules.set(name, runs$.subscribe());
  statuses.set(name, 'operational');
}

/** Nothing happens if there is no such job. */
export function unregisterPeriodicJob(name: string): void {
  schedules.get(name)?.unsubscribe();
  schedules.delete(name);
  statuses.delete(name);
}

/** How the jobs of this process do, by their names. */
export function getPeriodicJobStatuses(): ReadonlyMap<string, PeriodicJobStatus> {
  return statuses;
}

function runOnce(
  name: string,
  job: PeriodicJob,
  timeLimitMs: number | undefined,
  verbose: boolean,
): Observable<never> {
  if (verbose) log.debugLocal('running job "%s"', name);
  const startTime = performance.now();
  let hasFailed = false;
  return defer(job).pipe(
    ignoreElements(),
    timeLimitMs === undefined ? identity : timeout(timeLimitMs),
    catchError((error: unknown) => {
      hasFailed = true;
      log.errorRemoteNoPii('"%s" caught error', name, error);
      return EMPTY;
    }),
    tap({
      complete() {
        const duration = Math.round(performance.now() - startTime);
        const result = hasFailed ? 'failed' : 'completed';
        if (verbose) log.debugLocal('"%s" %s after %dms', name, result, duration);
        recordResult(name, hasFailed);
      },
    }),
  );
}

function recordResult(name: string, hasFailed: boolean): void {
  const inARow = hasFailed ? (failures.get(name) ?? 0) + 1 : 0;
  failures.set(name, inARow);
  if (inARow === 0) statuses.set(name, 'operational');
  else statuses.set(name, inARow < failuresOfAnOutage ? 'degraded' : 'outage');
}
