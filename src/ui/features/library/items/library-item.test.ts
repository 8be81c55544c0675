/*
 * Checks the order in which templates and tones are listed, and what searching and filtering find.
 * Both tests draw on the same saved items and compare names only, while the built-in entries come
 * from the real presets.
 */
import { expect, test } from 'vitest';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import { getBuiltInTemplates, getPresetVoices } from '#typeahead/draft-presets.ts';
import { filterLibraryItems, type LibraryItem, sortTemplates, sortTones } from './library-item.ts';

const mine = { accessType: 'individual', isOwned: true } as const;
const mineForAll = { accessType: 'team', isOwned: true } as const;
const theirs = { accessType: 'team', isOwned: false } as const;

/**
 * The id is the name. The combined type lets the same items go to sortTemplates and sortTones.
 */
const saved = (name: string, more: Partial<ComposeVoice>): AssistCustomTemplate & ComposeVoice => ({
  id: name,
  name,
  description: '',
  sources: [],
  templateContent: '',
  ...more,
});
/**
 * The search test picks from this list by position, so inserting an item shifts its choice.
 */
const items = [
  saved('old', { ...mine, createdAt: 1 }),
  saved('b undated', mine),
  saved('shared by me', { ...mineForAll, createdAt: 5, ownerId: 'me' }),
  saved('new', { ...mine, createdAt: 2 }),
  saved('a undated', mine),
  saved('without owner', { ...theirs, createdAt: 9 }),
  saved('shared', { ...theirs, createdAt: 7, ownerId: 'they' }),
  saved('somebody’s own', { accessType: 'individual', isOwned: false }),
];
const namesOf = (list: readonly LibraryItem[]) => list.map(({ name }) => name);
/**
 * Dated items lead, the newest first (2 before 1); undated ones follow by name.
 */
const own = ['new', 'old', 'a undated', 'b undated'];

test('templates are grouped by access, tones by owner', () => {
  // "without owner" has the latest date, 9, yet comes last of the shared ones, because a missing
  // ownerId ranks it behind those with a known owner and date.
  const templates = namesOf(sortTemplates(items, getBuiltInTemplates()));
  expect(templates.slice(0, 8)).toEqual([
    ...own,
    'somebody’s own',
    'shared',
    'shared by me',
    'without owner',
  ]);
  expect(templates.slice(8)).toEqual(namesOf(getBuiltInTemplates()).toSorted());
  // "shared by me" now leads the user's own with date 5. "somebody’s own" drops out, being neither
  // owned nor shared with the team.
  const tones = namesOf(sortTones(items, getPresetVoices()));
  expect(tones.slice(0, 7)).toEqual(['shared by me', ...own, 'shared', 'without owner']);
});

// Results keep the list's order. "somebody’s own" passes only when both "your" and "company" are
// set. For "me  sháred " each word must occur, without regard to accents, so "shared" alone isn't
// found.
test.each<
  [query: string, filters: Parameters<typeof filterLibraryItems>[1]['filters'], found: string[]]
>([
  ['', ['your'], ['old', 'shared by me']],
  ['', ['company'], ['shared']],
  ['', ['company', 'your'], ['old', 'shared by me', 'shared', 'somebody’s own']],
  ['', ['vesk'], ['FAQ document']],
  ['SHARED', [], ['shared by me', 'shared']],
  ['shared', ['your'], ['shared by me']],
  ['me  sháred ', [], ['shared by me']],
  ['ORGANIZED q&a', [], ['FAQ document']],
])('searching for "%s" in %j', (query, filters, found) => {
  const faq = getBuiltInTemplates().filter(({ id }) => id === 'faq_document');
  // A missing position becomes an empty array, which flatMap drops, so the list's type has no
  // undefined.
  const list: LibraryItem[] = [items[0], items[2], items[6], items[7], ...faq].flatMap(
    (item) => item ?? [],
  );
  const search = { query, filters, searchFields: ['name', 'description'] } as const;
  expect(namesOf(filterLibraryItems(list, search))).toEqual(found);
});
