/*
 * Follows one unsent question through three new sessions, with a map in place of the stored texts.
 * Each call leaves its session id for the next one, so the order of the calls matters.
 */
import { getDefaultStore } from 'jotai';
import { BehaviorSubject } from 'rxjs';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { UnsentText } from '#services/unsent-texts/contract.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { takeLeftQuestion } from './left-question.ts';

const stored = new Map<string, UnsentText>();
startTestProcess().provide('unsent-texts', {
  readText: async (id) => stored.get(id) ?? { written: '', sent: '' },
  keepText: async (id, text) => void stored.set(id, text),
});
const textOf = (id: string) => getDefaultStore().get(unsentTextAtom(id));

test('a question goes on in the next new session, unless its own one is in the list', async () => {
  const load = async () => {};
  const items$ = new BehaviorSubject<readonly { id: string }[] | undefined>(undefined);
  await takeLeftQuestion('first', { load, items$ });
  // Typed before the application was killed.
  stored.set('first', { written: 'Write about', sent: '' });
  // `items$` has no list yet and `load` resolves to undefined, so 'first' counts as unlisted and
  // its text moves on.
  await takeLeftQuestion('second', { load, items$ });
  expect(textOf('second')).toBe('Write about');
  expect(stored.get('first')?.written).toBe('');

  items$.next([{ id: 'second' }]);
  // Now 'second' is listed, so its question stays there and 'third' begins empty.
  await takeLeftQuestion('third', { load, items$ });
  expect(textOf('third')).toBe('');
  expect(textOf('second')).toBe('Write about');
});
