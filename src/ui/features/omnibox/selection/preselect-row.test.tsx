/*
 * Runs preselectRow over a table: each case gives a title, the mode, the typed text, the row types
 * in list order, the surface flags that differ and the expected index. Chat intent comes from the
 * real isChatIntentQuery, so a change there can move these results too.
 */
import { expect, test } from 'vitest';
import { isChatIntentQuery } from '#typeahead/chat-intent.ts';
import { preselectRow } from './preselect-row.ts';

test.each([
  ['the search of the typed text', 'default', 'plan', ['recommendation', 'suggested-query'], {}, 1],
  ['nothing when that is missing', 'default', 'plan', ['recommendation'], {}, -1],
  ['an answer before it', 'default', '1+1', ['math-calculation', 'suggested-query'], {}, 0],
  ['a command before it', 'default', '/g', ['url-shortcut'], {}, 0],
  ['the first row when nothing is typed', 'default', '', ['recommendation'], {}, 0],
  ['the first row of a search', 'find', 'plan', ['recommendation', 'suggested-query'], {}, 0],
  [
    'the question for a question',
    'default',
    'who?',
    ['suggested-query', 'ask-user-query'],
    { hasKeystrokeIntent: true },
    1,
  ],
  [
    'the question in the launcher',
    'default',
    'what changed in atlas',
    ['suggested-query', 'ask-user-query'],
    { isLauncher: true },
    1,
  ],
  [
    'nothing where the assistant comes first',
    'default',
    'plan',
    ['suggested-query'],
    { isChatForward: true },
    -1,
  ],
] as const)('preselected: %s', (_, mode, text, types, more, index) => {
  const surface = {
    isLauncher: false,
    isModal: false,
    isStartPage: false,
    isOnResults: false,
    isChatForward: false,
    hasKeystrokeIntent: false,
    ...more,
  };
  // Of a row, preselectRow reads nothing but its type.
  const rows = types.map((type) => ({ type }));
  // For "what changed in atlas" this must be true to reach index 1: the choice never reads
  // isLauncher, and the typed search at 0 would win.
  const hasChatIntent = isChatIntentQuery(text);
  expect(preselectRow(rows, { text, mode, surface, hasChatIntent })).toBe(index);
});
