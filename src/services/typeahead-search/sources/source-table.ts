/*
 * Decides which sources take part in a search. The predicates are synchronous and look only at
 * query, mode and context, so sources can be picked before any of them starts to fetch. One query
 * can match several entries, and many share the conditions from `predicates.ts` or the two helpers
 * at the end that read configuration flags. A change to one of those therefore moves several
 * sources at once.
 */
import { hasOperatorPrefix } from '#typeahead/search-filters/operators.ts';
import { searchCalculations, searchFilterSuggestions } from './answers.ts';
import { searchDraftTemplates, searchDraftTones } from './drafts.ts';
import {
  searchCalendarEvents,
  searchRecentChats,
  searchRecentQueries,
  searchSkeletons,
  searchUrlShortcuts,
} from './known-rows.ts';
import { searchOpenTabs, searchVisitedPages, searchWharl } from './local-indexes.ts';
import {
  isCommand,
  isItemQuery,
  isLiveQuery,
  isPlainQuery,
  isRepeatedFilter,
  isTypingFilter,
} from './predicates.ts';
import { searchQueryRows } from './query-rows.ts';
import { searchDraftSources, searchRecommendations } from './recommendations.ts';
import { searchInCloud } from './search-results.ts';
import type { SourceContext, TypeaheadSource } from './source.ts';
import { searchStackItems, searchStacks } from './stacks.ts';
import { searchAskSuggestions, searchDynamicSuggestions } from './suggestions.ts';

/** All that every machine has. For equal rows the order counts. */
export const typeaheadSources: readonly TypeaheadSource[] = [
  {
    id: 'calendar-events',
    // The first typed letter ends the events, since they are offered for an empty query only.
    predicate: (query, mode, { config }) =>
      mode === 'default' && !query && Boolean(config.isDualModeLauncher),
    search: searchCalendarEvents,
  },
  {
    id: 'recent-queries',
    // Where the page prefers chats, an empty query skips this source but typed text brings it
    // back: `abc` passes in default mode as long as the improvements are off.
    predicate: (query, mode, context) =>
      (mode === 'default' || mode === 'find') &&
      isPlainQuery(query, context) &&
      !isImproved(context) &&
      (Boolean(query) || !prefersChats(context)),
    search: searchRecentQueries,
  },
  { id: 'recommendations', predicate: isItemQuery, search: searchRecommendations },
  {
    id: 'suggested-queries',
    // The order counts. Commands are refused first, even in `organize`, which then accepts an
    // empty query, too. `ask` and `write` take any other text, also an unfinished filter, while
    // the remaining modes wait: in default mode `plan in:sl` is refused and `plan in:slack`
    // accepted.
    predicate(query, mode, context) {
      if (isCommand(query)) return false;
      if (mode === 'organize') return true;
      if (!query) return false;
      return mode === 'ask' || mode === 'write' || !isTypingFilter(query, context);
    },
    search: searchQueryRows,
  },
  {
    id: 'url-shortcuts',
    // `/g` is answered, but `/g in:x` is not, as an operator rules it out. Text that equals
    // `initialQuery` isn't answered either.
    predicate: (query, mode, { config }) =>
      (mode === 'default' || mode === 'find') &&
      isCommand(query) &&
      !hasOperatorPrefix(query) &&
      query !== config.initialQuery,
    search: searchUrlShortcuts,
  },
  {
    id: 'stacks',
    // Asks for text on top of `isItemQuery`, which by itself lets an empty query through, as
    // `recommendations` relies on.
    predicate: (query, mode, context) =>
      Boolean(query) && isItemQuery(query, mode, context) && !isImproved(context),
    search: searchStacks,
  },
  {
    id: 'stack-items',
    // Stays on with the improvements, unlike `stacks`: `abc` then still finds links, but not the
    // stacks themselves.
    predicate: (query, mode, context) => Boolean(query) && isItemQuery(query, mode, context),
    search: searchStackItems,
  },
  {
    id: 'math-calculations',
    predicate: (query, mode, context) =>
      (mode === 'default' || mode === 'find') && Boolean(query) && isPlainQuery(query, context),
    search: searchCalculations,
  },
  {
    id: 'search-filters',
    // A second filter of the same kind gets no suggestions. `type:pdf type:im` still counts as
    // typing a filter, so `suggested-queries` stays silent as well and nothing answers.
    predicate: (query, mode, context) =>
      (mode === 'default' || mode === 'find') &&
      !isCommand(query) &&
      isTypingFilter(query, context) &&
      !isRepeatedFilter(query, 'person') &&
      !isRepeatedFilter(query, 'contentType') &&
      !isRepeatedFilter(query, 'lastUpdated') &&
      query !== context.config.initialQuery,
    search: searchFilterSuggestions,
  },
  {
    id: 'ask-suggestions',
    // In default mode only an empty query gets questions, in `ask` mode any plain one does.
    predicate: (query, mode, context) =>
      (mode === 'ask' || (mode === 'default' && !query)) &&
      isPlainQuery(query, context) &&
      !isImproved(context),
    search: searchAskSuggestions,
  },
  {
    id: 'recent-chats',
    // Stricter than `recent-queries`: where the page prefers chats, typed text doesn't bring this
    // source back.
    predicate: (query, mode, context) =>
      (mode === 'default' || mode === 'ask') &&
      isPlainQuery(query, context) &&
      !prefersChats(context) &&
      !isImproved(context),
    search: searchRecentChats,
  },
  {
    id: 'draft-with-source',
    predicate: (query, mode, context) => mode === 'write' && isPlainQuery(query, context),
    search: searchDraftSources,
  },
  {
    id: 'draft-from-template',
    predicate: (query, mode, context) => mode === 'write' && isPlainQuery(query, context),
    search: searchDraftTemplates,
  },
  // Tones are chosen where drafts are written.
  { id: 'draft-from-tone', predicate: () => false, search: searchDraftTones },
  {
    id: 'dynamic-suggestions',
    // The length is that of the whole text: `ab` is refused, `abc` passes. A modal surface makes
    // no difference here, since `prefersChats` isn't asked.
    predicate: (query, mode, context) =>
      mode === 'default' &&
      context.config.isChatForwardSurface &&
      context.config.isDynamicSuggestionsEnabled &&
      query.length >= 3 &&
      isPlainQuery(query, context),
    search: searchDynamicSuggestions,
  },
  { id: 'search-results', predicate: isLiveQuery, search: searchInCloud },
  { id: 'skeleton', predicate: isLiveQuery, search: searchSkeletons },
  {
    id: 'extensions',
    // Silent with the improvements, as is `desktop-local-search`; of the three local indexes only
    // `wharl` then remains.
    predicate: (query, mode, context) => isItemQuery(query, mode, context) && !isImproved(context),
    search: searchOpenTabs,
  },
  {
    id: 'desktop-local-search',
    predicate: (query, mode, context) => isItemQuery(query, mode, context) && !isImproved(context),
    search: searchVisitedPages,
  },
  { id: 'wharl', predicate: isItemQuery, search: searchWharl },
];

function isImproved({ config }: SourceContext): boolean {
  // When set, this silences recent queries, stacks, ask suggestions, recent chats, open tabs and
  // visited pages.
  return config.isTypeaheadQ2ImprovementsEnabled;
}

/** The page shows chats in a place of their own. */
function prefersChats({ config }: SourceContext): boolean {
  // A modal surface has no such place: with both flags set this is false, and an empty query gets
  // recent chats and queries again.
  return config.isChatForwardSurface && !config.isModalSurface;
}
