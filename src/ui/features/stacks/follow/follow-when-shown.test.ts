/*
 * Checks that a stack put into the details after following has begun still takes a later change
 * from the service. The service is played by a subject that repeats its latest list, so a
 * subscriber that arrives late, after the dynamic import, still gets "After".
 */
import { createStore } from 'jotai';
import { NEVER, ReplaySubject } from 'rxjs';
import { expect, test } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { followWhenShown } from './follow-when-shown.ts';

const stack = (name: string, time: number): Stack => ({
  namespace_id: '1',
  sharing_id: 'shared',
  max_hlc_micros: time,
  stack_data: { name },
});

test('a stack that is opened long after the start changes with what others do', async () => {
  const told = new ReplaySubject<Stack[]>(1);
  startTestProcess().provide('stacks', {
    observeStacks: () => told,
    observeStackItems: () => NEVER,
  });
  const shownName = () => stackDetails.getStackPreviewCacheData('shared')?.stack?.stack_data?.name;

  // Begins with no stack shown; the seeding below is what puts one there.
  const end = followWhenShown(createStore(), queryClient);
  told.next([stack('Before', 1)]);
  stackDetails.seed('shared', stack('Before', 1), []);
  told.next([stack('After', 2)]);
  await expect.poll(shownName).toBe('After');

  end();
  queryClient.clear();
});
