/*
 * Runs the keeping of unsent texts against a map in place of the disk, and polls because saves
 * happen in the background. Each case has its own field id, since a field once made is returned
 * again for the same id.
 */
import { getDefaultStore } from 'jotai';
import { expect, it } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { UnsentText } from '#services/unsent-texts/contract.ts';
import { keepUnsentText } from './keep-unsent-text.ts';
import { unsentTextAtom } from './unsent-text.ts';

const stored = new Map<string, UnsentText>();
startTestProcess().provide('unsent-texts', {
  readText: async (id) => stored.get(id) ?? { written: '', sent: '' },
  keepText: async (id, text) => void stored.set(id, text),
});
const store = getDefaultStore();

it('what was written is there again, and what had left unless it has arrived', async () => {
  // Has to be there before the field is made, which reads it at once.
  stored.set('arrived', { written: 'Half', sent: 'Whole' });
  stored.set('lost', { written: 'Half', sent: 'Whole' });
  keepUnsentText('arrived', async (text) => text === 'Whole');
  // A check that fails counts as not arrived, so the text comes back, above what was written
  // since.
  keepUnsentText('lost', async () => {
    throw new Error('no network');
  });
  await expect.poll(() => stored.get('arrived')).toEqual({ written: 'Half', sent: '' });
  await expect.poll(() => stored.get('lost')).toEqual({ written: 'Whole\nHalf', sent: '' });
  expect(store.get(unsentTextAtom('lost'))).toBe('Whole\nHalf');
});

it('a text is on the disk until its end is known', async () => {
  const textAtom = unsentTextAtom('sends');
  const field = keepUnsentText('sends');
  store.set(textAtom, 'First');
  await expect.poll(() => stored.get('sends')).toEqual({ written: 'First', sent: '' });
  // Stays pending, which holds the text on its way while the next one is typed.
  const answer = Promise.withResolvers<void>();
  store.set(textAtom, '');
  const sending = field.whileSending('First', () => answer.promise);
  store.set(textAtom, 'Sec');
  await expect.poll(() => stored.get('sends')).toEqual({ written: 'Sec', sent: 'First' });
  answer.resolve();
  // When sending ends, the text is dropped and the field saved again, which empties `sent`.
  await sending;
  await expect.poll(() => stored.get('sends')).toEqual({ written: 'Sec', sent: '' });
});
