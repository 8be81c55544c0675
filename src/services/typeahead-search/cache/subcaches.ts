/*
 * Defines for each part of the typeahead cache what it begins with and how new items join the
 * known ones. Lists put together by list() begin empty and bring their own rule for joining, while
 * single records are replaced as a whole. The store applies the same add function to fresh items
 * and to those read back from storage, so limits and order hold for both.
 */
import type { ChannelResult } from '#services/hvk-api/contract.ts';
import {
  type RecommendedDocument,
  SectionId,
  type TypedQuery,
  type UrlShortcutPayload,
} from '#typeahead/model.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import { urlShortcuts } from '#typeahead/url-shortcuts/shortcut-table.ts';
import type { PersonRecommendation, SectionInteraction, SubcacheName } from '../contract.ts';
import type { LaunchesById } from './launches.ts';

/** Times are milliseconds since the epoch, absent until the first sync. */
export interface CacheMetadata {
  lastRecommendationsSyncMs?: number;
  lastPeopleRecommendationsSyncMs?: number;
  lastChannelRecommendationsSyncMs?: number;
  lastOmniboxRecommendationsSyncMs?: number;
  lastOmniboxRecommendationsResponseWasEmpty?: boolean;
  /** Types of the apps whose documents are remembered. */
  connectedApps?: readonly string[];
}

/**
 * The count covers all interactions, while recentTracks holds just the latest of them.
 */
export type SectionTracking = Record<string, { count: number; recentTracks: SectionInteraction[] }>;

/** What each part of the cache holds. All are lists, some of a single record. */
export interface SubcacheItems extends Record<SubcacheName, unknown> {
  'cache-metadata': CacheMetadata;
  'recent-queries': TypedQuery;
  'hit-tracking': LaunchesById;
  'url-shortcuts': UrlShortcutPayload;
  'people-recommendations': PersonRecommendation;
  'channel-recommendations': ChannelResult;
  'section-tracking': SectionTracking;
  'omnibox-recommendations': RecommendedDocument;
  'query-trie': Record<string, unknown>;
}
/**
 * Ties each name to its own item type, so generic code can take a name and get the matching list.
 */
export type CacheLists = { [Name in SubcacheName]: readonly SubcacheItems[Name][] };

interface Subcache<Item> {
  /** The items to begin with when nothing is known. */
  initial(): readonly Item[];
  /**
   * Returns the list to keep and leaves both arguments unchanged. It need not append: the people
   * and omnibox parts drop the current items and sort the added ones.
   */
  add(current: readonly Item[], added: readonly Item[]): readonly Item[];
}

const mostRecentQueries = 100;

export const subcaches: { [Name in SubcacheName]: Subcache<SubcacheItems[Name]> } = {
  'cache-metadata': singleRecord((): CacheMetadata => ({})),
  'recent-queries': list((current, added) => {
    const seen = new Set<string>();
    // Added items go first, so when a query repeats, the newest place wins and the cut at the end
    // drops the oldest.
    return [...added, ...current]
      .filter(({ uuid, query }) => {
        // A match on either uuid or text makes a repeat. Adding 'report', 'Report', 'report' to
        // 'old' leaves 'report', 'Report', 'old', because case counts.
        const isNew = !seen.has(uuid) && !seen.has(query);
        seen.add(uuid).add(query);
        return isNew;
      })
      .slice(0, mostRecentQueries);
  }),
  'hit-tracking': singleRecord((): LaunchesById => ({})),
  'url-shortcuts': list((current, added) =>
    [...added, ...current]
      .filter(({ uuid }, place, all) => all.findIndex((item) => item.uuid === uuid) === place)
      .slice(0, urlShortcuts.length),
  ),
  'people-recommendations': list((_, added) =>
    added.toSorted((a, b) => (b.score ?? 0) - (a.score ?? 0)),
  ),
  'channel-recommendations': list((current, added) => [...added, ...current]),
  'section-tracking': singleRecord(() => {
    // Gives the known sections a zero count from the start. Other keys appear when they are first
    // tracked.
    const nothing = Object.values(SectionId).map((id) => [id, { count: 0, recentTracks: [] }]);
    return Object.fromEntries(nothing) as SectionTracking;
  }),
  'omnibox-recommendations': list((_, added) => rankForEmptyQuery(added)),
  // What is stored is never read again: the tree begins anew with each start.
  'query-trie': { initial: () => [{}], add: (current) => current },
};

function list<Item>(add: Subcache<Item>['add']): Subcache<Item> {
  return { initial: () => [], add };
}

/**
 * The initial value comes from a function, so each call makes a new record and no two lists share
 * one.
 */
function singleRecord<Item>(initial: () => Item): Subcache<Item> {
  return {
    initial: () => [initial()],
    // Anything but exactly one item leaves the current record. An empty list read from storage
    // after a clear therefore keeps the initial record.
    add: (current, added) => (added.length === 1 ? added : current),
  };
}

/** The documents in the order in which they are shown before anything is typed. */
function rankForEmptyQuery(items: readonly RecommendedDocument[]): RecommendedDocument[] {
  // Made once for the empty query and used for each document.
  const score = scoreTypeaheadResult('');
  return items
    .map((result) => {
      // The document's own clicks stand in for launches, in the same shape that the scoring takes.
      const hits = { history: result.clicks, mostRecentMs: result.lastClickedMs };
      return {
        result,
        score: score({ type: 'recommendation', uuid: result.uuid, result, hits }).score,
      };
    })
    .sort((a, b) => b.score - a.score)
    .map(({ result }) => result);
}
