/*
 * Checks the conversion of the user's filters on one list that mixes usable filters with some that
 * must vanish, first with channels allowed and then without.
 */
import { expect, test } from 'vitest';
import type { SearchFilter } from './search-filter.ts';
import { toSearchHitFilters } from './search-hit-filters.ts';

/**
 * The end `never` is no readable date, so only the start of that range survives. The range without
 * dates and `verified` drop out whole.
 */
const filters: SearchFilter[] = [
  { id: 'slack', type: 'connector', parameters: { connectorId: 'slack' } },
  { id: 'Maya', type: 'person', parameters: { displayName: 'Maya' } },
  { id: 'custom', type: 'lastUpdated', parameters: { start: new Date(0), end: 'never' } },
  { id: 'any-date', type: 'lastUpdated', parameters: {} },
  { id: 'general', type: 'channel', parameters: { channelId: 'C1', channelName: 'general' } },
  { id: 'verified', type: 'verified', parameters: {} },
];

test('the cloud gets what it can search by', () => {
  const all = toSearchHitFilters(filters, { isChannelFilterAllowed: true });
  expect(all.map(({ filter }) => filter)).toEqual([
    { '.tag': 'connector_filter', connector_id: 'slack' },
    expect.objectContaining({ '.tag': 'person_filter', names: ['Maya'] }),
    { '.tag': 'time_range_filter', start_datetime: '1970-01-01T00:00:00.000Z' },
    { '.tag': 'channel_filter', channel_id: 'C1', channel_name: 'general' },
  ]);
  // The channel comes last in `all`, so the first three are what remains without it.
  expect(toSearchHitFilters(filters, { isChannelFilterAllowed: false })).toEqual(all.slice(0, 3));
});
