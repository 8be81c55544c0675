/*
 * Builds rows from what the page's config, the cache and a fixed list of placeholders already
 * hold, so each search answers with a single emission. Items become scored rows through
 * makeScoredResult, and except for the placeholders the full list goes to the debugger before it
 * is cut. Recent queries and chats are then narrowed by matchRecent.
 */
import { of } from 'rxjs';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import { skeletonRowId } from '#typeahead/row-ids.ts';
import { findUrlShortcuts } from '#typeahead/url-shortcuts/find-url-shortcuts.ts';
import { makeScoredResult, sortRows } from './make-rows.ts';
import { defineTypeaheadSource } from './source.ts';

const mostRows = 50;
const mostEvents = 20;

/** Meetings to come, as the page tells them. */
export const searchCalendarEvents = defineTypeaheadSource(
  'calendar-events',
  (query, mode, context) => {
    const make = makeScoredResult('calendar-event', query, mode, context);
    // Each meeting becomes a row whatever is typed; the query only affects score and section.
    const rows = context.config.calendarEvents.map((event) => make(event.uuid, event));
    context.typeaheadDebugger.captureSourceAllResults('calendar-events', rows);
    // Sorted before the cut, so that of 30 meetings the 20 that rank first remain.
    return of(sortRows(rows).slice(0, mostEvents));
  },
);

export const searchRecentQueries = defineTypeaheadSource(
  'recent-queries',
  (query, mode, context) => {
    const make = makeScoredResult('previous-query', query, mode, context);
    // When switched off, the source still emits an empty list instead of staying silent.
    const queries = context.config.isRecentQueriesEnabled
      ? context.cache.all('recent-queries')
      : [];
    const rows = queries.map((item) => make(item.uuid, item));
    context.typeaheadDebugger.captureSourceAllResults('recent-queries', rows);
    // The text is looked up by place, which works because rows has one entry for each query in the
    // same order. Filtering or sorting rows before this call would pair them with the wrong texts.
    return of(sortRows(matchRecent(query, rows, (_, place) => queries[place]?.query)));
  },
);

export const searchRecentChats = defineTypeaheadSource('recent-chats', (query, mode, context) => {
  const make = makeScoredResult('recent-chat', query, mode, context);
  const { recentChats } = context.config;
  const rows = recentChats.map((chat) => make(chat.uuid, chat));
  context.typeaheadDebugger.captureSourceAllResults('recent-chats', rows);
  return of(sortRows(matchRecent(query, rows, (_, place) => recentChats[place]?.title)));
});

function matchRecent<Row>(
  query: string,
  rows: readonly Row[],
  textOf: (row: Row, place: number) => string | undefined,
): Row[] {
  // With nothing typed the list's own order decides which 50 stay; the caller sorts only those.
  if (!query) return rows.slice(0, mostRows);
  const candidates = rows.map((row, place) => ({
    searchableStrings: [textOf(row, place)],
    originalResult: row,
  }));
  return twoStageMatch(query, candidates, { limit: mostRows, isRecents: true });
}

/** Commands that open an address. */
export const searchUrlShortcuts = defineTypeaheadSource('url-shortcuts', (query, mode, context) => {
  const make = makeScoredResult('url-shortcut', query, mode, context);
  const used = context.cache.all('url-shortcuts');
  const rows = findUrlShortcuts(query, context.config, used).map((shortcut) =>
    make(shortcut.uuid, shortcut),
  );
  context.typeaheadDebugger.captureSourceAllResults('url-shortcuts', rows);
  // Not sorted here: the order from findUrlShortcuts decides which rows survive the cut.
  return of(rows.slice(0, mostRows));
});

/**
 * Made once, from skeleton_0 to skeleton_49, so that each search shows placeholders with the same
 * ids.
 */
const skeletonIds = Array.from({ length: 50 }, (_, number) => skeletonRowId(`skeleton_${number}`));

/** Places for what the cloud will find. */
export const searchSkeletons = defineTypeaheadSource('skeleton', (query, mode, context) => {
  const make = makeScoredResult('skeleton', query, mode, context);
  return of(skeletonIds.map((uuid) => make(uuid, { uuid, proxyType: 'search-result' })));
});
