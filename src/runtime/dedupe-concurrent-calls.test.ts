/*
 * Settles the runs by hand, so that it is certain which calls overlap.
 */
import { expect, test, vi } from 'vitest';
import { dedupeConcurrentCalls } from './dedupe-concurrent-calls.ts';

test('equal calls share one run while it lasts', async () => {
  const runs: PromiseWithResolvers<string>[] = [];
  const call = vi.fn((_question: { id: number }) => {
    const run = Promise.withResolvers<string>();
    runs.push(run);
    return run.promise;
  });
  const ask = dedupeConcurrentCalls(call);

  const answers = Promise.allSettled([ask({ id: 1 }), ask({ id: 1 }), ask({ id: 2 })]);
  // The first two calls have the same JSON text, and runs start synchronously, so the count is
  // final before anything settles.
  expect(call).toHaveBeenCalledTimes(2);
  runs[0]?.reject(new Error('offline'));
  runs[1]?.resolve('two');
  expect((await answers).map(({ status }) => status)).toEqual([
    'rejected',
    'rejected',
    'fulfilled',
  ]);

  // The rejected run has left the map by now, so this call starts a third one, runs[2].
  const next = ask({ id: 1 });
  runs[2]?.resolve('one');
  expect(await next).toBe('one');
});
