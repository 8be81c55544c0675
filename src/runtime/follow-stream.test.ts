/*
 * Follows one stream across the loss of its process: the subscriber sees the values of the first
 * and second worker, then an error of the stream itself.
 */
import { ReplaySubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { get } from '#mesh/services.ts';
import { followStream } from './follow-stream.ts';
import { startTestProcess } from './test-process.ts';

/** Offers the number of a session, and what ends it. */
function startWorker(uid: string) {
  const worker = startTestProcess();
  // Replays the account to whoever subscribes later, as a stream that begins with the present
  // state does.
  const accounts$ = new ReplaySubject<{ uid: string }>();
  accounts$.next({ uid });
  worker.provide('vesk-auth', { listenForAccountIds: () => accounts$ });
  return { worker, accounts$ };
}

test('a stream goes on when its process has come back, and ends with its own failure', async () => {
  const first = startWorker('1');
  const seen: unknown[] = [];
  followStream(() => get('vesk-auth').listenForAccountIds()).subscribe({
    next: (ids) => seen.push(ids?.uid),
    error: (error) => seen.push(error),
  });
  const timeout = 10_000;
  await vi.waitFor(() => expect(seen).toEqual(['1']), { timeout });

  first.worker.stop();
  // Offers the same service again, so the next retry finds it. The subscriber gets '2' without
  // seeing the lost connection.
  const { worker, accounts$ } = startWorker('2');
  using _ = worker;
  await vi.waitFor(() => expect(seen).toEqual(['1', '2']), { timeout });

  // Not a connection error, so it is passed on instead of retried.
  accounts$.error(new TypeError('broken'));
  await vi.waitFor(() => expect(seen).toEqual(['1', '2', new TypeError('broken')]), { timeout });
});
