/*
 * Renders the hook inside a fake analytics context and checks the properties of the event reported
 * last. The fake builds and records events synchronously, so `last()` can be read right after a
 * log call. Only its session-aware reporter adds the ids "s" and "a", which shows by which of the
 * two ways an event went out.
 */
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { type Analytics, AnalyticsContextProvider } from '#analytics/events/analytics-context.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { ScoringNotes } from '#typeahead/model.ts';
import { sampleResults } from '../testing/sample-results.ts';
import { useSearchResultEvents } from './use-search-result-events.ts';

const reported: QepEvent[] = [];
const last = () => reported.at(-1)?.properties;
// Emptied in place, because the fake reporters and `last` hold on to this same array.
beforeEach(() => {
  reported.length = 0;
});
// The launcher test sets a global, which must not reach the tests after it.
afterEach(() => {
  vi.unstubAllGlobals();
});

const analytics = {
  reportQepEvent: async (event: QepEvent) => void reported.push(event),
  reportSessionAwareQepEvent: async (_: unknown, build: (ids: object) => QepEvent) =>
    void reported.push(build({ searchSessionId: 's', searchAttemptId: 'a' })),
} as unknown as Analytics;

async function renderEvents(isTypeahead: boolean) {
  const { result } = await renderHook(() => useSearchResultEvents({ isTypeahead }), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <AnalyticsContextProvider value={analytics}>{children}</AnalyticsContextProvider>
    ),
  });
  return result.current;
}

const { sheet } = sampleResults();
// Narrows the type for the code below and stops the whole file early if the sample is gone.
if (!sheet) throw new Error('The samples have changed');
const found = { ...sheet, score: 0.8, searchResultSource: 'upstream' as const };
/**
 * Two offers to search stand before the found row, so its position is 2 among all rows and 0
 * without them. The image filter is what makes the page a media grid.
 */
const search = {
  query: 'budget',
  results: [
    { uuid: 'q1', type: 'suggested-query' },
    { uuid: 'q2', type: 'suggested-query' },
    found,
  ],
  filters: [
    { id: 'slack', type: 'connector' as const, parameters: { connectorId: 'slack' } },
    { id: 'image', type: 'contentType' as const, parameters: { key: 'image' } },
  ],
};

it('an opened result tells its place, its score and what the search was narrowed to', async () => {
  const events = await renderEvents(false);
  // The typeahead score and type are given on purpose: on the results page the row's own 0.8 must
  // win over 5, and the type must be dropped.
  const row = { ...search, row: found, typeaheadScore: 5, typeaheadResultType: 'stack' as const };
  events.logSearchResultOpen(row);
  expect(last()).toMatchObject({
    resultPosition: 2,
    resultPositionNoCta: 0,
    totalScore: 0.8,
    typeaheadResultType: undefined,
    activeFilters: 'connector:slack,contentType:image',
    multimediaGridView: true,
    fromUpstream: true,
    searchAttemptId: 'a',
  });
  // In a category the two positions give way to a single `displayedPosition`, here the 0 counted
  // without offers. A showing, further down, keeps them.
  events.logSearchResultOpen({ ...row, categorizedResult: true });
  expect(last()).toMatchObject({
    displayedPosition: 0,
    actionSurfaceComponent: 'serp_categories',
  });
  expect(last()).not.toHaveProperty('resultPosition');
  events.logSearchResultShown({ ...row, categorizedResult: true });
  expect(last()).toMatchObject({ resultPosition: 2, categorizedResult: true, sourceScore: 0.8 });
});

it('the name of what only this machine has stays here', async () => {
  const events = await renderEvents(false);
  // A browser tab is known to this machine only, so its title goes out empty while its uuid is
  // still told.
  const page = { ...found, recordType: { '.tag': 'browser_tab' } };
  events.logSearchResultShown({ ...search, row: page });
  expect(last()).toMatchObject({ title: '', resultUuid: page.uuid });
  events.logSearchResultOpen({ ...search, row: page });
  expect(last()).toMatchObject({ title: '' });
});

it('a row of the omnibox tells how its score came about', async () => {
  const events = await renderEvents(true);
  // The null weight checks that such fields are left out of the event, not sent as null.
  const component = { weightedScore: 1, configuredWeight: 2, appliedWeight: null };
  const typeaheadScoringNotes = {
    pinned: false,
    scoringComponents: { serverScore: { ...component, unweightedScore: 0.5 } },
  } as ScoringNotes;
  events.logRecommendationOpen({ ...search, row: sheet, typeaheadScore: 7, typeaheadScoringNotes });
  expect(last()).toMatchObject({
    totalScore: 7,
    searchResultSource: 'local_cache',
    typeaheadScoringServerScoreUnweightedScore: 0.5,
  });
  expect(last()).not.toHaveProperty('typeaheadScoringServerScoreAppliedWeight');
  expect(last()).not.toHaveProperty('predictionId');
  events.logSearchResultAddedToStack_Typeahead({ ...search, row: sheet, rowProperties: {} });
  // Without a stack the adding counts as failed, and no stack properties are there to replace
  // `isPinned`.
  expect(last()).toMatchObject({ isSuccess: false, isPinned: false });
  expect(last()).not.toHaveProperty('stackId');
});

it('what the launcher shows before anything is typed begins no search', async () => {
  vi.stubGlobal('IS_LAUNCHER', true);
  const events = await renderEvents(true);
  // Same row and same launcher twice: only the query decides whether the event gets the session
  // ids.
  events.logRecommendationShown({ ...search, query: '', row: sheet });
  expect(last()).not.toHaveProperty('searchSessionId');
  events.logRecommendationShown({ ...search, row: sheet });
  expect(last()).toHaveProperty('searchSessionId', 's');
});
