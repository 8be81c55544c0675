/** The worker that starts before the others: the first page needs what it offers. */
const firstWorker = 'hvk-api';

let laterTurn: Promise<unknown> | undefined;

/**
 * Lets all workers but the first wait until then. Each thread that starts takes time from the browser,
 * and the user waits for the page. Never call it with a promise that may fail.
 */
export function holdLaterWorkers(until: Promise<unknown>): void {
  laterTurn = until;
}

/** When the worker may start; undefined for at once. */
export function turnOf(worker: string): Promise<unknown> | undefined {
  return worker === firstWorker ? undefined : laterTurn;
}
