/*
 * Checks the way from a typed query to filters and back: operators are split off, turned into
 * filters, suggested while they are typed, stored in the address of the results page and typed out
 * again. Most cases compare one short query with its exact outcome. The tests share `known`, the
 * filters that two connections and the content types give. One test replaces the clock and puts
 * the real one back at its end.
 */
import { expect, test, vi } from 'vitest';
import type { SearchFilter } from '#api/search-filter.ts';
import { captureCrashReports } from '#runtime/storage/testing/capture-crash-reports.ts';
import {
  connectionToFilter,
  contentTypeOptions,
  contentTypeToFilter,
  lastUpdatedRanges,
  timeRangeToFilter,
} from './filter-options.ts';
import { getFilterChipLabel } from './filter-texts.ts';
import { filtersFromQuery } from './filters-from-query.ts';
import {
  hasOperatorPrefix,
  operatorOf,
  parseFilterInProgress,
  parseOperatorTokens,
  stripOperatorTokens,
} from './operators.ts';
import {
  buildSearchPageUrl,
  parseSearchPageParams,
  queryTextFromSearchPage,
} from './search-page-url.ts';
import { suggestFilters } from './suggest-filters.ts';

/**
 * The icon's name ends in "svg" so that the address test can look for it and find that it was left
 * out.
 */
const connection = (type: string, display_name: string) => ({
  connector: { id_attrs: { type }, branding: { display_name, icon_src: `${type}.svg` } },
});
const connections = [connection('googledrive', 'Google Drive'), connection('slack', 'Slack')];
/**
 * Connections come first, so the first entry is Google Drive; the address test relies on that.
 */
const known: SearchFilter[] = [
  ...connections.flatMap((one) => connectionToFilter(one) ?? []),
  ...contentTypeOptions.map(contentTypeToFilter),
];
const ann: SearchFilter = {
  id: 'ann@acme.example',
  type: 'person',
  parameters: { email: 'ann@acme.example', displayName: 'Ann Lee' },
};

// Each row holds a query, its operators and the words left to search for. "in:drive:x" has a
// second colon, "IN" is in capitals and "re" is no keyword, so that row stays whole. "after:" is
// parsed but not stripped, because it isn't among `operatorKeywords`. The blank in the third row
// is the wide Japanese one.
test.each([
  [
    'report in:slack from:ann_lee',
    [
      ['in', 'slack'],
      ['from', 'ann_lee'],
    ],
    'report',
  ],
  ['in: x', [['in', '']], 'x'],
  ['予算\u3000in:slack', [['in', 'slack']], '予算'],
  ['in:drive:x IN:drive re:budget', [], 'in:drive:x IN:drive re:budget'],
  ['after:2024  plan', [['after', '2024']], 'after:2024 plan'],
  ['budget within:x', [], 'budget within:x'],
  ['time:$& budget', [['time', '$&']], 'budget'],
])('%s', (query, tokens, words) => {
  expect(parseOperatorTokens(query)).toEqual(tokens);
  // An operator with an empty value goes too: "in: x" loses "in:", and trimming leaves "x".
  expect(stripOperatorTokens(query)).toBe(words);
});

test('the operator that is being typed', () => {
  // Keyword and value are both lowered here, unlike in `parseOperatorTokens`, which takes keywords
  // in lower case only.
  expect(parseFilterInProgress('foo FROM:An')).toEqual({ filterType: 'person', query: 'an' });
  expect(parseFilterInProgress('予算\u3000from:an')).toEqual({ filterType: 'person', query: 'an' });
  // After a blank the last word is empty, so no operator is in progress any more.
  expect(parseFilterInProgress('foo from:an ')).toEqual({ filterType: null, query: '' });
  expect(parseFilterInProgress('re:an')).toEqual({ filterType: null, query: '' });
  // Only the first colon splits, so the rest of the word stays in the value.
  expect(parseFilterInProgress('in:a:b')).toEqual({ filterType: 'connector', query: 'a:b' });
  // This check looks for "in:" anywhere in the text, though the same word gives no operator when
  // it is parsed.
  expect(hasOperatorPrefix('within:x')).toBe(true);
});

test('a query names its filters', () => {
  const ids = (query: string, current: SearchFilter[] = []) =>
    filtersFromQuery(query, current, known).map(({ id, type }) => `${type} ${id}`);
  // Connectors add up, but only the first content type counts: "type:image" is dropped after
  // "type:pdf". Values match in any case and by name with "_" for blanks.
  expect(ids('a in:google_drive in:SLACK type:pdf type:image')).toEqual([
    'connector googledrive',
    'connector slack',
    'contentType pdf',
  ]);
  // An unknown connector is dropped, while an unknown person is made up from what was typed, with
  // "_" read as a blank.
  expect(ids('in:unknown from:ann_lee')).toEqual(['person ann lee']);
  expect(ids('from:@ann')).toEqual(['person @ann']);
  expect(ids('from:')).toEqual([]);
  const mail = { key: 'email', label: 'Courriel reçu' };
  const inFrench: SearchFilter = { id: 'email', type: 'contentType', parameters: mail };
  // The label is what gets typed here, not the key "email", and letters beyond ASCII have to match
  // as well.
  expect(filtersFromQuery('type:courriel_reçu', [], [inFrench])).toEqual([inFrench]);
  // Nothing is lost of what the user has chosen.
  expect(filtersFromQuery('from:ann@acme.example', [ann], known)).toEqual([ann]);
});

test('times are counted back from when they are typed', () => {
  vi.useFakeTimers({ now: Date.parse('2027-01-01T10:00Z') });
  // The ranges are offered three days before one is typed, so a start taken from the offer would
  // be 2026-12-31 instead of 2027-01-03.
  const offered = lastUpdatedRanges().map(timeRangeToFilter);
  const typedAt = Date.parse('2027-01-04T10:00Z');
  vi.setSystemTime(typedAt);
  const typed = filtersFromQuery('time:last-24-hours', [], offered);
  const start = new Date(typedAt - 86_400_000);
  expect(typed).toMatchObject([{ parameters: { start, end: new Date(typedAt) } }]);
  // While it stands there the search stays the same.
  vi.setSystemTime(typedAt + 1000);
  // The filter from the first call is passed in as the current one, and its times must survive
  // although the clock has moved by a second.
  expect(filtersFromQuery('time:last-24-hours plan', typed, offered)).toEqual(typed);
  vi.useRealTimers();
});

test('suggestions follow what is typed', () => {
  // Zoe stands before Ann so that the order of the suggestions can only come from sorting. The
  // person without an email is never suggested.
  const people = [
    { email: 'zoe@acme.example' },
    { email: 'ann@acme.example', displayName: 'Ann Lee' },
    { displayName: 'Nobody' },
  ];
  const suggest = (query: string) =>
    suggestFilters(query, { connections, people }).map(getFilterChipLabel);
  expect(suggest('in:')).toEqual(['In: Google Drive', 'In: Slack']);
  expect(suggest('in:driv')).toEqual(['In: Google Drive']);
  // A connector that is already in the query isn't offered a second time.
  expect(suggest('in:slack in:')).toEqual(['In: Google Drive']);
  expect(suggest('from:')).toEqual(['From: ann@acme.example', 'From: zoe@acme.example']);
  // "lee" is found in the display name, although the label shows the email.
  expect(suggest('from:lee')).toEqual(['From: ann@acme.example']);
  expect(suggest('type:p')).toEqual(['Type: PDF', 'Type: Presentation']);
  expect(suggest('before:last_7')).toEqual(['Time: Last 7 days']);
  const times = ['Last 24 hours', 'Last 7 days', 'Last 30 days', 'Last 90 days', 'Last 12 months'];
  // Sorted by name, "Last 12 months" would come first; times keep their own order.
  expect(suggest('before:')).toEqual(times.map((time) => `Time: ${time}`));
  expect(suggest('plan')).toEqual([]);
});

test('the address of the results page holds the search', () => {
  const [drive] = known;
  const channel: SearchFilter = {
    id: 'general',
    type: 'channel',
    parameters: { channelId: 'C1', channelName: 'general' },
  };
  // The address is relative, so `URL` needs a base; only the parameters are read.
  const read = (url: string) =>
    parseSearchPageParams(new URL(url, 'https://vesk.example').searchParams);

  const url = buildSearchPageUrl('a & b', [drive as SearchFilter, channel], {
    disableSpellCorrection: true,
    multimediaSearchMode: 'Visual',
  });
  expect(url).toMatch(/^\/search_results\?/);
  expect(url).not.toContain('svg');
  expect(read(url)).toMatchObject({
    query: 'a & b',
    filters: [
      {
        id: 'googledrive',
        parameters: { connectorId: 'googledrive', displayName: 'Google Drive' },
      },
      { id: 'general', parameters: { channelName: 'general' } },
    ],
    bypassIntent: false,
    searchOptions: { disableSpellCorrection: true, multimediaSearchMode: 'Visual' },
  });
  // A channel alone isn't written to the address, while above it went along with a connector. The
  // query is written even when it is empty.
  expect(buildSearchPageUrl('', [channel])).toBe('/search_results?q=');
  // Only the exact text "true" turns a switch on, and an unknown media mode is left out.
  expect(read('/?disableSpellCorrection=TRUE&media=x').searchOptions).toEqual({
    disableSpellCorrection: false,
    disableNlpQueryUnderstanding: false,
  });

  // Has to stand before the broken address is read, or the report would be missed.
  const reports = captureCrashReports();
  expect(read('/?filters=[Ann').filters).toEqual([]);
  expect(reports).toEqual(['[useQueryParams] Error parsing filtersParam: [xxx']);
  // Each entry fails for another reason: no object, a type that only exists as a method of plain
  // objects, no parameters, and a start that is no date.
  const strange = [
    null,
    { id: 'a', type: 'toString', parameters: {} },
    { id: 'a', type: 'person' },
    { id: 'custom', type: 'lastUpdated', parameters: { start: 'soon', end: '2027-01-01' } },
  ];
  expect(read(`/?filters=${JSON.stringify(strange)}`).filters).toEqual([]);
});

test('filters of the results page are typed out in the omnibox', () => {
  const allFiltersById = new Map(known.map((filter) => [filter.id, filter]));
  const filters = filtersFromQuery('type:pdf in:google_drive', [], known);
  expect(filters.map(operatorOf)).toEqual(['type:pdf', 'in:google_drive']);
  const textFor = (query: string) => queryTextFromSearchPage({ query, filters, allFiltersById });
  // "type:pdf" already stands in the query, so only the connector is added.
  expect(textFor('plan type:pdf')).toBe('plan type:pdf in:google_drive');
  // The connector was typed by its id, yet it counts as the same filter and isn't added again as
  // "in:google_drive".
  expect(textFor('plan in:googledrive')).toBe('plan in:googledrive type:pdf');
});
