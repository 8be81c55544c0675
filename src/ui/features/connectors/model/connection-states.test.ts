/*
 * Refreshes the connections twice and lets the answers come in reverse order. The provided service
 * stores an open promise for each question, which the test resolves by hand.
 */
import { createStore } from 'jotai';
import { expect, test, vi } from 'vitest';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { connectionsAtom, refreshConnectionsAtom } from './connection-states.ts';

test('a slow answer doesn’t replace that of a later question', async () => {
  const answers: PromiseWithResolvers<ConnectionRecord[]>[] = [];
  using main = startTestProcess();
  main.provide('vesk-connectors', {
    refreshConnectionsList() {
      const answer = Promise.withResolvers<ConnectionRecord[]>();
      answers.push(answer);
      return answer.promise;
    },
  });
  const store = createStore();
  const refresh = async (name: string) => {
    // The position of this question's answer: 0 for the first, 1 for the second. Waiting until it
    // has been asked fixes the order of the questions.
    const count = answers.length;
    const refreshed = store.set(refreshConnectionsAtom);
    await vi.waitFor(() => expect(answers.length).toBe(count + 1), 20_000);
    return {
      refreshed,
      answer: () => answers[count]?.resolve([{ branding: { display_name: name } }]),
    };
  };
  const first = await refresh('healthy');
  const second = await refresh('expired');
  second.answer();
  await second.refreshed;
  // The late answer still settles its own refresh, so it can be awaited. It isn't shown, because
  // its turn, 1, is below the 2 already shown.
  first.answer();
  await first.refreshed;
  expect(store.get(connectionsAtom).data).toMatchObject([
    { branding: { display_name: 'expired' } },
  ]);
});
