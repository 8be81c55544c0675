/*
 * Checks the keys that order stacks, sections and items, from making a single key to repairing
 * whole lists. Keys compare as plain texts, so digits come before capitals and capitals before
 * small letters, and the literal keys expected here follow from the steps of
 * `fractional-indexing`. Repairs have to leave good keys alone and return the very same list when
 * nothing changes, which the tests check by identity.
 */
import { expect, test } from 'vitest';
import type { StackItem, StackSection } from '#api/records/stack.ts';
import {
  changedItems,
  firstInvalidItemKeyIndex,
  planAppendToSection,
  repairSectionPrefixedItemKeys,
} from './item-sort-keys.ts';
import { repairSectionSortKeys } from './sections.ts';
import {
  compareSortKeys,
  firstPinnedSortKey,
  generateOwnSortKeyBetween,
  generateSortKeyBetween,
  isValidSortKey,
  joinSectionSortKey,
  splitSectionSortKey,
  unpinnedSortKey,
} from './sort-keys.ts';

/**
 * An empty or absent key or section leaves its field out altogether, so such an item counts as one
 * of the default section.
 */
const link = (id: string, sort_key?: string, parent_section_id?: string): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  ...(sort_key && { sort_key }),
  ...(parent_section_id && { parent_section_id }),
});
const keysOf = (records: readonly { sort_key?: string }[]) => records.map((one) => one.sort_key);

test('bounds in the wrong order and damaged keys are refused', () => {
  // The word "between" occurs only in the message about the order of bounds, so an error about a
  // damaged key wouldn't pass here.
  expect(() => generateSortKeyBetween('a2', 'a1')).toThrow('between');
  expect(() => generateSortKeyBetween('a1', 'a1')).toThrow('between');
  // The last two fail the check for letters and digits; the generator refuses the others. "a"
  // lacks the digit that its head calls for, and "a00" has a fraction that ends in zero. "b00"
  // below is good because "b" calls for two digits, so its zeros are no fraction.
  const invalid = [undefined, '', '0', 'a', 'a00', 'a0-a1', 'a0é'];
  expect(invalid.filter(isValidSortKey)).toEqual([]);
  expect(['a0', 'Zz', 'a0V', 'b00'].every(isValidSortKey)).toBe(true);
});

test('who asks for the same place at once gets another key, which fits there', () => {
  for (const [before, after] of [[], ['a1'], ['a0', 'a0V'], ['a0', 'a1']]) {
    // Twenty halvings leave 2^20 = 1,048,576 separate places. Twenty keys make 190 pairs, so two
    // of them meet about once in 5,500 rounds.
    const keys = Array.from({ length: 20 }, () => generateOwnSortKeyBetween(before, after));
    expect(new Set(keys).size).toBe(20);
    expect(keys.every((key) => key > (before ?? '') && key < (after ?? 'z'))).toBe(true);
    expect(keys.every(isValidSortKey)).toBe(true);
  }
});

test("an item's key stands after that of its section, if that has one", () => {
  expect(joinSectionSortKey('a1', 'a0')).toBe('a0-a1');
  expect(joinSectionSortKey('a1', '')).toBeUndefined();
  // Without a separator the whole text is the item's key. "a0-" has nothing after it, and the
  // empty rest becomes undefined.
  expect(['a0-a1', 'a1', 'a0-', ''].map(splitSectionSortKey)).toEqual([
    'a1',
    'a1',
    undefined,
    undefined,
  ]);
  // Items of an earlier section come first, also when its key begins like the later one's.
  expect(compareSortKeys('a0-zz', 'a0V-a0')).toBe(-1);
});

test('a pinned stack comes first, one that is pinned no longer after the last', () => {
  // The empty and the broken key are dropped before sorting, which leaves "a3" and "a5": the new
  // first key goes before the one, the new last key after the other.
  const pinned = ['a5', '', 'a3', 'broken!'].map((key) => ({
    user_data: { pinned_sort_key: key },
  }));
  expect([firstPinnedSortKey(pinned), unpinnedSortKey(pinned)]).toEqual(['a2', 'a6']);
  expect([firstPinnedSortKey([]), unpinnedSortKey([])]).toEqual(['a0', 'a0']);
});

// In "runs", "a1" is the first key that can stay, so the empty one before it becomes "a0". The
// next key beyond "a1" is "a2", so the two between share that gap: "a1V" halves it and "a1G"
// halves its lower part.
test.each([
  { name: 'good ones stay', keys: ['a0', 'a1'], repaired: ['a0', 'a1'] },
  { name: 'a missing one', keys: ['a0', undefined, 'a2'], repaired: ['a0', 'a1', 'a2'] },
  { name: 'one that goes back', keys: ['a5', 'a3'], repaired: ['a5', 'a6'] },
  { name: 'runs', keys: ['', 'a1', 'a1', '?', 'a2'], repaired: ['a0', 'a1', 'a1G', 'a1V', 'a2'] },
])('section keys are repaired with few changes: $name', ({ keys, repaired }) => {
  const sections: StackSection[] = keys.map((key, index) => ({ id: `${index}`, sort_key: key }));
  const result = repairSectionSortKeys(sections);
  expect(keysOf(result)).toEqual(repaired);
  expect(result === sections).toBe(String(keys) === String(repaired));
});

test("items get their section's key before their own, and only what is wrong changes", () => {
  const sections = [
    { id: 'default_stack_section', sort_key: 'a0' },
    { id: 'b', sort_key: 'a1' },
    { id: 'old' },
  ];
  // Item 3 repeats the own key of item 1 and moves on to "a4"; item 4 keeps "a5" and only gains
  // the prefix. Item 5 stays bare because its section has no key to put before it.
  const items = [
    link('1', 'a0-a3'),
    link('2', 'a1-a3', 'b'),
    link('3', 'a3'),
    link('4', 'a5'),
    link('5', 'a2', 'old'),
    link('6', undefined, 'b'),
  ];
  const repaired = repairSectionPrefixedItemKeys(items, sections);
  expect(keysOf(repaired)).toEqual(['a0-a3', 'a1-a3', 'a0-a4', 'a0-a5', 'a2', 'a1-a4']);
  expect(changedItems(items, repaired).map((item) => item.api_file_id)).toEqual(['3', '4', '6']);
  expect(repairSectionPrefixedItemKeys(repaired, sections)).toBe(repaired);
});

test('a link is added after the good part of its section, the rest is renumbered', () => {
  const good = [link('1', 'a0-a1'), link('2', 'a0-a4')];
  const room = { appendCount: 2, sectionKey: 'a0' };
  // New keys come without the section's key, whereas keys in updates of existing items carry it.
  // `previousSortKey` is the own key that the new ones follow.
  expect(planAppendToSection({ ...room, sectionLinks: good })).toEqual({
    existingItemUpdates: [],
    repairedLinks: [],
    sortKeys: ['a0-a1', 'a0-a4'],
    newSortKeys: ['a5', 'a6'],
    previousSortKey: 'a4',
  });
  const links = [...good, link('3', 'a0-a4'), link('4', 'a0-a6')];
  expect(firstInvalidItemKeyIndex(links, 'a0')).toBe(2);
  const plan = planAppendToSection({ ...room, sectionLinks: links });
  // Only the repeated "a4" is renumbered: "a5" fits before "a6", so link 4 stays and the new links
  // follow it.
  expect(plan.existingItemUpdates).toEqual([
    { '.tag': 'shortcut', api_file_id: '3', sort_key: 'a0-a5' },
  ]);
  expect([plan.newSortKeys, plan.previousSortKey]).toEqual([['a7', 'a8'], 'a6']);
});
