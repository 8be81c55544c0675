/*
 * Checks which hints chooseHints gives, and in which order, as the options of a launcher at rest
 * are changed.
 */
import { expect, test } from 'vitest';
import { chooseHints } from './choose-hints.ts';

test('the footer tells what there is room for', () => {
  const options = {
    isLauncher: true,
    isDesktop: true,
    appShortcut: 'Control+Space',
    persistentAppShortcut: 'Control+Alt+V',
    enterActionKey: undefined,
    canSummarize: false,
    canAddToStack: false,
    canCopy: false,
    isAtRest: true,
    width: 760,
  };
  const ids = (changes: Partial<typeof options>) =>
    chooseHints({ ...options, ...changes }).map(({ id }) => id);
  expect(ids({})).toEqual(['dualModePersistent', 'typeaheadCreate']);
  expect(ids({ persistentAppShortcut: '' })).toEqual(['typeaheadCreate']);
  expect(ids({ isLauncher: false, isAtRest: false })).toEqual(['dualModeLauncher']);
  const all = { canSummarize: true, canAddToStack: true, canCopy: true };
  // 760 px hold floor(760 / 200) = 3 hints, so 'summarize', the first of four, is dropped.
  expect(ids(all)).toEqual(['addToStack', 'copyLink', 'typeaheadCreate']);
  // No whole hint fits into 190 px, and the list has to be empty rather than complete, as
  // slice(-0) would leave it.
  expect(ids({ ...all, width: 190 })).toEqual([]);
});
