/*
 * Lets the storage fail once, on writing or on reading, and checks that the next change still gets
 * through.
 */
import { expect, test, vi } from 'vitest';
import { createMemoryNamespace } from '#runtime/storage/testing/memory-namespace.ts';
import { UnsentChanges } from './unsent-changes.ts';

/**
 * All changes are about the same thing here, so they are sent one after the other. `send` answers
 * with the text, which shows whose answer `deliver` returns.
 */
function start() {
  const namespace = createMemoryNamespace();
  const send = vi.fn(async ({ text }: { text: string }) => text);
  const options = { namespace, send, thingOf: () => 'thing', onRefused() {} };
  return { namespace, send, unsent: new UnsentChanges(options) };
}

test('a change that could not be stored is not sent behind the user’s back', async () => {
  const { namespace, send, unsent } = start();
  vi.spyOn(namespace, 'set').mockRejectedValueOnce(new Error('The disk is full'));
  await expect(unsent.add({ text: 'first' })).rejects.toThrow('The disk is full');
  expect(unsent.all).toEqual([]);
  expect(await unsent.deliver(await unsent.add({ text: 'second' }))).toBe('second');
  // Had the first change been kept, its lower number would have put it before the second, making
  // two calls.
  expect(send).toHaveBeenCalledTimes(1);
});

test('what could not be read is read by the next call', async () => {
  const { namespace, unsent } = start();
  vi.spyOn(namespace, 'getAll').mockRejectedValueOnce(new Error('The disk is away'));
  await expect(unsent.ready()).rejects.toThrow('The disk is away');
  // `add` waits for `ready`, so it would fail too if the failed reading were remembered.
  expect(await unsent.deliver(await unsent.add({ text: 'later' }))).toBe('later');
});
