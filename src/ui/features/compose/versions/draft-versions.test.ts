/*
 * Checks which answers make a version, where text written by hand is kept and what survives
 * reopening. Each test has its own storage in memory in place of the service, and a further open()
 * on it acts as a later session that loads what was saved before. The times are small numbers
 * because only their order counts.
 */
import { expect, test } from 'vitest';
import type { KeptDraftVersions } from '#services/compose/contract.ts';
import { DraftVersions } from './draft-versions.ts';

const first = { answerId: 'a', before: '', markdown: '# Plan\n\nOne', time: 1 };
/**
 * Its before differs from the markdown of first: the user has changed that version by hand in
 * between.
 */
const second = {
  answerId: 'b',
  before: '# Plan\n\nOne, mine',
  markdown: '# Plan\n\nTwo\n\nMore',
  time: 2,
};

function keep() {
  let stored: KeptDraftVersions = { versions: [] };
  const service = {
    loadDraftVersions: async () => stored,
    saveDraftVersions: async (_: string, kept: KeptDraftVersions) => {
      // A copy, so that later changes to the passed object can't alter what counts as stored.
      stored = structuredClone(kept);
    },
  };
  return { open: () => new DraftVersions('chat', service), getStored: () => stored.versions };
}

test('users go between versions and lose nothing of what they wrote into them', async () => {
  const { open, getStored } = keep();
  const versions = open();
  await versions.add([first]);
  await versions.add([first, second]);
  // The answer is known by its id, so its new text is ignored.
  await versions.add([first, { ...second, markdown: 'told again' }]);
  // The 2 stands for the paragraphs "Two" and "More"; "# Plan" was there before.
  expect(getStored()).toMatchObject([
    { number: 1, changeCount: 0 },
    { number: 2, changeCount: 2 },
  ]);

  // The current text goes into "b", which is shown, before "a" opens with the edit that second
  // brought along as its before.
  expect(versions.open('a', '# Plan\n\nTwo, mine')).toBe('# Plan\n\nOne, mine');
  expect(versions.state$.value.shownId).toBe('a');
  // A step back leads to the other one: what is written then belongs there.
  await versions.follow('# Plan\n\nTwo, mine');
  expect(versions.state$.value.shownId).toBe('b');
  expect(versions.open('a', 'Two, again')).toBe('# Plan\n\nOne, mine');

  const later = open();
  // A new instance starts with the last version, here "b", until the text is found in "a".
  await later.follow('# Plan\n\nOne, mine');
  expect(later.state$.value.shownId).toBe('a');
  expect(later.open('b', '# Plan\n\nOne, mine')).toBe('Two, again');
  expect(later.open('gone', 'Two, again')).toBeUndefined();
});

test('the text that the user had before the first answer is a version, too', async () => {
  const { open, getStored } = keep();
  await open().add([{ ...second, before: 'All by hand' }]);
  expect(getStored()).toMatchObject([
    { number: 1, markdown: 'All by hand', changeCount: 0 },
    { number: 2, markdown: second.markdown },
  ]);
  const later = open();
  await later.follow(second.markdown);
  const [original] = later.state$.value.versions;
  expect(later.open(original?.answerId ?? '', second.markdown)).toBe('All by hand');
});

test('what the user writes after an answer that left the draft alone makes no version of it', async () => {
  const { open, getStored } = keep();
  const versions = open();
  const silent = { answerId: 'c', before: second.markdown, markdown: second.markdown, time: 3 };
  await versions.add([first, second, silent]);
  await versions.pass('c');
  // The passed id is read back from storage: "c" has no version but counts as known, so nothing up
  // to it is taken again.
  await open().add([first, second, { ...silent, markdown: 'by hand' }]);
  expect(getStored().map(({ answerId }) => answerId)).toEqual(['a', 'b']);
  await open().add([
    { ...silent, markdown: 'by hand' },
    { ...second, answerId: 'd' },
  ]);
  expect(getStored().map(({ answerId }) => answerId)).toEqual(['a', 'b', 'd']);
});

test('what another machine has had written meanwhile takes the place of no version', async () => {
  const { open, getStored } = keep();
  await open().add([first]);
  const later = open();
  await later.catchUp(first);
  // Time 2 is later than 1, so this one is appended, while first, with an equal time, added
  // nothing.
  await later.catchUp(second);
  later.open('a', second.markdown);
  expect(getStored().map(({ markdown }) => markdown)).toEqual([first.markdown, second.markdown]);
});
