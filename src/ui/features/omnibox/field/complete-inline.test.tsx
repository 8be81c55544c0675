/*
 * Runs completeInline over a table of typed texts and chosen rows and compares the completion and
 * the cover. Each case lays its options over a common state in which nothing is suppressed and the
 * row isn't visited.
 */
import { expect, test } from 'vitest';
import type { SearchFilter } from '#api/search-filter.ts';
import { makeTypeaheadResult } from '#typeahead/model.ts';
import { documentRow, scored, searchRow } from '../testing/sample-rows.ts';
import { completeInline } from './complete-inline.ts';

const slack: SearchFilter = {
  id: 'slack',
  type: 'connector',
  parameters: { connectorId: 'slack', displayName: 'Slack' },
};
const filterRow = scored(makeTypeaheadResult('search-filter')('connector slack', slack));
const plan = documentRow('Slack pricing');

// The start of the name is compared without regard to case, then cut by the length of the text:
// 'sla' leaves 'ck pricing'. For a filter only what follows the operator counts, so 'sl' leaves
// 'ack'.
test.each([
  ['goes on with the name of the row', 'sla', plan, {}, 'ck pricing', ''],
  ['not after a deletion', 'sla', plan, { isSuppressed: true }, '', ''],
  ['not for a single letter', 's', plan, {}, '', ''],
  ['nor for what is typed itself', 'sla', searchRow('sla'), {}, '', ''],
  [
    'other names cover the text once somebody goes there',
    'pri',
    plan,
    { isRowVisited: true },
    '',
    'Slack pricing',
  ],
  ['an operator with its filter', 'notes in:sl', filterRow, {}, 'ack', ''],
  ['which has to begin like it', 'notes in:x', filterRow, {}, '', ''],
])('completion: %s', (_, text, chosen, options, completion, cover) => {
  const state = { isSuppressed: false, isRowVisited: false, hasPressEnterWording: false };
  expect(completeInline({ text, row: chosen, ...state, ...options })).toMatchObject({
    completion,
    cover,
  });
});
