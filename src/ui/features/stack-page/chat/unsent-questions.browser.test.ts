/*
 * Plays a restart after a crash: storage and the prompt service are filled first, and only then is
 * the module loaded. Taking the questions of one stack must leave those of the other in storage
 * until their turn.
 */
import { getDefaultStore } from 'jotai';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

test('a question that was half-written beside a stack outlasts a crash, whatever is opened before', async () => {
  localStorage.setItem('stackChatsBeside', '{"plans":["one"],"prices":["two"]}');
  const prompts = new Map([['one', 'Who sig']]);
  startTestProcess().provide('conversation', {
    getUnsentPrompt: async (id) => prompts.get(id) ?? '',
    keepUnsentPrompt: async (id, text) => void prompts.set(id, text),
  });
  // It looks once for what the last run has left.
  const { noteChatBeside, takeLeftQuestions } = await import('./unsent-questions.ts');
  // Nothing is kept for "two", so its text is empty and no field is filled.
  await takeLeftQuestions('prices', 'new-1');
  noteChatBeside('prices', 'new-1');
  expect(localStorage.getItem('stackChatsBeside')).toBe('{"plans":["one"],"prices":["new-1"]}');
  await takeLeftQuestions('plans', 'new-2');
  expect(getDefaultStore().get(unsentTextAtom('new-2'))).toBe('Who sig');
  // The old chat is emptied after the new one is kept, yet stands first: a Map keeps a key's place
  // when its value changes.
  expect([...prompts]).toEqual([
    ['one', ''],
    ['new-2', 'Who sig'],
  ]);
});
