/*
 * Checks whose atoms survive when many other conversations are looked at: one with a subscriber or
 * an unsent text stays the same, while an idle one is replaced by a new atom.
 */
import { getDefaultStore } from 'jotai';
import { expect, it } from 'vitest';
import { stateByConversation } from './state-by-conversation.ts';

it('only what users would miss outlasts many other conversations', () => {
  const store = getDefaultStore();
  const textAtom = stateByConversation('');
  const lookAtOthers = (name: string) => {
    for (let other = 0; other < 30; other += 1) textAtom(`${name} ${other}`);
  };
  const idle = textAtom('idle');
  const open = textAtom('open');
  const close = store.sub(open, () => {});
  store.set(textAtom('unsent'), 'Half a question');
  lookAtOthers('first');

  expect(store.get(textAtom('unsent'))).toBe('Half a question');
  // Whoever shows it must hear of changes that are made elsewhere.
  expect(textAtom('open')).toBe(open);
  expect(textAtom('idle')).not.toBe(idle);

  // With the subscription closed and nothing left unsent, neither atom is held any more, so thirty
  // further conversations push both out.
  close();
  store.set(textAtom('unsent'), '');
  const sent = textAtom('unsent');
  lookAtOthers('second');
  expect(textAtom('open')).not.toBe(open);
  expect(textAtom('unsent')).not.toBe(sent);
});
