import type { Worker } from 'node:worker_threads';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { WorkerMessage } from '#runtime/worker/worker-messages.ts';
import type { WorkerRecord } from '#services/worker-health/contract.ts';

/** Exit codes that are remembered of each worker. */
const EXIT_CODE_LIMIT = 10;

interface WorkerEntry {
  isRunning: boolean;
  /** The worker's thread. Only while it runs, and none when its module runs in this process. */
  thread?: Worker | undefined;
  /** Newest first, without those of clean exits. */
  exitCodes: readonly number[];
  restartAttempts: number;
}

/** Every worker that was ever started, by its name. */
const workers = new Map<string, WorkerEntry>();
const records$ = new BehaviorSubject<WorkerRecord[]>([]);
const requestedCrashes = new Set<string>();

/** All workers now and after each change. */
export const workerRecords$: Observable<WorkerRecord[]> = records$.asObservable();

export function updateWorker(name: string, changes: Partial<WorkerEntry>): void {
  const known = workers.get(name) ?? { isRunning: false, exitCodes: [], restartAttempts: 0 };
  workers.set(name, { ...known, ...changes });
  records$.next(
    [...workers].map(([name, { isRunning, restartAttempts, exitCodes }]) => ({
      name,
      isRunning,
      restartCount: restartAttempts,
      exitCodes: [...exitCodes],
    })),
  );
}

export function recordExit(name: string, code: number): void {
  const { exitCodes = [] } = workers.get(name) ?? {};
  updateWorker(name, {
    isRunning: false,
    thread: undefined,
    exitCodes: code === 0 ? exitCodes : [code, ...exitCodes].slice(0, EXIT_CODE_LIMIT),
  });
}

/** The threads that run now, by the names of their workers. */
export function getLiveWorkers(): ReadonlyMap<string, Worker> {
  return new Map([...workers].flatMap(([name, { thread }]) => (thread ? [[name, thread]] : [])));
}

/** Lets a worker crash, for developers. False when it doesn't run in a thread. */
export function requestCrash(name: string): boolean {
  const thread = workers.get(name)?.thread;
  if (!thread) return false;
  requestedCrashes.add(name);
  thread.postMessage({ type: 'intentional-crash' } satisfies WorkerMessage);
  return true;
}

export function isCrashRequested(name: string): boolean {
  return requestedCrashes.has(name);
}

/** Says whether there was a request. */
export function forgetCrashRequest(name: string): boolean {
  return requestedCrashes.delete(name);
}
