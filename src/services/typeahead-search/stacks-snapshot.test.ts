/*
 * Takes the follower through its whole life with fake timers and a fake stacks service:
 * subscriptions that fail, the first snapshot, a stack that goes, and the stop. The service starts
 * with stacks but no links, so the first rebuild has to ask for them.
 */
import { BehaviorSubject, concat, defer, NEVER, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { StacksFollower } from './stacks-snapshot.ts';

const url = 'https://docs.example/plan';
const stack = (namespace_id: string, is_archived = false): Stack => ({
  namespace_id,
  stack_data: { name: `Stack ${namespace_id}`, archive_data: { is_archived } },
});
const link = (name: string): StackItem => ({ '.tag': 'shortcut', name, url });

const stacks$ = new BehaviorSubject([stack('a'), stack('b'), stack('old', true)]);
const items: Record<string, StackItem[]> = {};
/**
 * Emitting the same stacks again is what sets off the second rebuild; without it the new links
 * would never reach the snapshot.
 */
const listAllStackItemsOneByOne = vi.fn(async () => {
  const renamed = { ...link('Plan'), custom_name: 'Plan B' };
  Object.assign(items, { a: [link('Plan.stackitem')], b: [renamed], old: [link('Old')] });
  stacks$.next(stacks$.value);
});
let failures = 0;
startTestProcess().provide('stacks', {
  getStacks: async () => stacks$.value,
  listAllStackItemsFromCache: async () => items,
  listAllStackItemsOneByOne,
  // `defer` checks `failures` at each subscription: with 3, three attempts fail and the fourth
  // goes on to `stacks$`.
  observeStacks: () =>
    concat(
      defer(() => (failures-- > 0 ? throwError(() => new Error('lost')) : of([]))),
      stacks$,
    ),
  observeStackItems: () => NEVER,
});

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('all stacks and their links are ready for the next key', async () => {
  failures = 3;
  const gone: Stack[] = [];
  const follower = new StacksFollower(async (stacks) => void gone.push(...stacks));
  follower.start();
  expect(follower.snapshot).toBeUndefined();
  // After three attempts that fail.
  await vi.advanceTimersByTimeAsync(10_000);
  // The delays of 500, 1000 and 2000 ms grow by a fifth at most, to 4200 ms in all, which leaves
  // ample time for two rebuilds.
  expect(follower.snapshot?.stacks.map(({ namespace_id }) => namespace_id)).toEqual(['a', 'b']);
  expect(follower.snapshot?.items.map(({ name }) => name)).toEqual(['Plan', 'Plan B']);
  // Both links share one `url`, so the record names both stacks.
  expect(follower.snapshot?.items[0]?.stackIds).toEqual([
    { name: 'Stack a', namespaceId: 'a' },
    { name: 'Stack b', namespaceId: 'b' },
  ]);
  expect(listAllStackItemsOneByOne).toHaveBeenCalledOnce();

  stacks$.next([stack('b')]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(follower.snapshot?.items.map(({ name }) => name)).toEqual(['Plan B']);
  // `old` has left the service as well, but as an archived stack it was never in the snapshot.
  expect(gone.map(({ namespace_id }) => namespace_id)).toEqual(['a']);

  follower.stop();
  stacks$.next([stack('a')]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(follower.snapshot).toBeUndefined();
});
