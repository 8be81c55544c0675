/*
 * Pins down which documents, stacks and stack items the result filters let through. Small builders
 * make the filters, and `hitFilters` translates them with the same option as `runSearch`, so the
 * tests cover translation and filtering together. The first test compares the ids that are left,
 * the second how many stacks and items are.
 */
import { expect, test } from 'vitest';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import type { RecommendedDocument } from '#typeahead/model.ts';
import { applyResultFilters, applyStackFilters, applyStackItemFilters } from './filter-items.ts';

const march = Date.parse('2026-03-01T00:00:00Z');
/**
 * Each document lacks what others have: the note and the page have no connector and no time, and
 * the page has no person. The capital in the sheet's email and the accents in its name are there
 * for the cases on loose matching.
 */
const documents: RecommendedDocument[] = [
  {
    uuid: 'sheet',
    title: 'Sheet',
    connectorInfo: {
      connectorId: '1',
      connectorType: { '.tag': 'googledrive' },
      connectorName: 'googledrive',
      displayName: 'Google Drive',
      connectorIconUrl: '',
      platform: null,
    },
    fileTypeInfo: { id: 'spreadsheet' },
    providerUpdateAtMs: march,
    creator: { email: 'Ann@acme.example', displayName: 'Ann Nováková' },
  },
  { uuid: 'note', title: 'Note', logicalType: 'message', sender: { email: 'zoe@acme.example' } },
  { uuid: 'page', title: 'Page', recordType: { '.tag': 'browser_tab' } },
];

const inApp = (connectorId: string): SearchFilter => ({
  id: connectorId,
  type: 'connector',
  parameters: { connectorId },
});
const ofType = (key: string): SearchFilter => ({
  id: key,
  type: 'contentType',
  parameters: { key },
});
const from = (parameters: { email?: string; displayName?: string }): SearchFilter => ({
  id: 'person',
  type: 'person',
  parameters,
});
/**
 * Bounds are milliseconds, and one left undefined leaves that side open.
 */
const updated = (start?: number, end?: number): SearchFilter => ({
  id: 'custom',
  type: 'lastUpdated',
  parameters: { start, end },
});
const hitFilters = (filters: SearchFilter[]) =>
  toSearchHitFilters(filters, { isChannelFilterAllowed: false });

// Filters of one type widen the choice: Drive or Slack finds the sheet. Filters of different types
// narrow it: Ann's sheet is no message, so nothing is left. A time range drops documents without a
// time, and its end is inclusive, while a start one millisecond after the sheet's time loses it.
test.each<[SearchFilter[], string]>([
  [[], 'sheet note page'],
  [[inApp('browser_history')], 'page'],
  [[inApp('googledrive'), inApp('slack')], 'sheet'],
  [[inApp('slack')], ''],
  [[ofType('spreadsheet')], 'sheet'],
  [[ofType('message')], 'note'],
  [[from({ email: 'ann@acme.example' })], 'sheet'],
  [[from({ displayName: 'novakova' })], 'sheet'],
  [[from({ email: 'ann@acme.example' }), ofType('message')], ''],
  [[updated(undefined, march)], 'sheet'],
  [[updated(march + 1)], ''],
])('%j lets %o through', (filters, ids) => {
  const found = applyResultFilters(documents, hitFilters(filters));
  // Joining the ids checks their order as well; an empty string means that nothing came through.
  expect(found.map(({ uuid }) => uuid).join(' ')).toBe(ids);
});

test('stacks have neither an app nor a type; their times are seconds', () => {
  // 1772323200000 milliseconds become 1772323200 seconds.
  const time = march / 1000;
  const stack = {
    last_modified_time_utc_sec: time,
    sharing_data: {
      members: [
        {
          subject: { '.tag': 'user' as const, email: 'ann@acme.example' },
          permission: { '.tag': 'owner' as const },
        },
      ],
    },
  };
  const item = {
    uuid: '1',
    name: 'Plan',
    url: 'https://a.example/',
    description: null,
    creator: { email: 'ann@acme.example' },
    lastModifiedTime: time,
    stackIds: [],
  };
  // Gives the pair of stacks and items let through, each 0 or 1 as there is one of both.
  const count = (...filters: SearchFilter[]) => [
    applyStackFilters([stack], hitFilters(filters)).length,
    applyStackItemFilters([item], hitFilters(filters)).length,
  ];
  // A range of a single instant holds if both ends are inclusive and the seconds are converted.
  // Read as milliseconds, the time would fall in January 1970, before the start.
  expect(count(updated(march, march))).toEqual([1, 1]);
  // The stack is found through its owner among the members, the item through its creator.
  expect(count(from({ email: 'ann@acme.example' }))).toEqual([1, 1]);
  expect(count(from({ email: 'zoe@acme.example' }))).toEqual([0, 0]);
  expect(count(inApp('slack'))).toEqual([0, 0]);
  expect(count(ofType('document'))).toEqual([0, 0]);
});
