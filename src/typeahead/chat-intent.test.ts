/*
 * Pins where searching ends and asking begins: "how to" opens like a question but has two words,
 * one fewer than such an opening needs.
 */
import { expect, test } from 'vitest';
import { isChatIntentQuery } from './chat-intent.ts';

test.each([
  ['what changed in atlas', true],
  ['budget 2027', false],
  ['how to', false],
  ['budget?', true],
  ['budget\nand plan', true],
  ['/g what is this', false],
  ['qu’est-ce qui a changé', true],
  ['résumez la réunion d’hier', true],
  ['compte rendu de réunion', false],
  ['昨日の会議をまとめてください', true],
  ['会議の議事録', false],
  ['予算', false],
])('%j is for the assistant: %s', (text, isChat) => {
  expect(isChatIntentQuery(text)).toBe(isChat);
});
