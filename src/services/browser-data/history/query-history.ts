import { join } from 'node:path';
import type { DatabaseSync, SQLInputValue } from 'node:sqlite';
import type { SearchResult } from '#api/search-result.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { BrowserKey } from '../contract.ts';
import { findProfileFolder } from '../profiles/installed-browsers.ts';
import { databaseChangedAt, withBrowserDbCopy } from './browser-copies.ts';
import {
  chromiumTimeToUnixMs,
  firefoxTimeToUnixMs,
  unixMsToChromiumTime,
  unixMsToFirefoxTime,
} from './browser-time.ts';
import { escapeSqlLike } from './escape-sql-like.ts';
import type { HistoryTable } from './history-extent.ts';
import { toHistoryResults } from './history-results.ts';

export interface BrowserHistoryOptions {
  browser: BrowserKey;
  profile: string;
  limit?: number;
  /** Milliseconds since the epoch. Only later visits. */
  sinceTimestamp?: number | undefined;
  /** Only pages whose address begins with one of these. */
  urlPrefixFilter?: readonly string[];
  /** Also gives pages that aren't meant for the search. */
  skipIngestionFilters?: boolean;
  /** Sees the history itself, when it has changed since `sinceTimestamp`. */
  inspect?: (history: DatabaseSync, table: HistoryTable) => void;
  /** The profile has no history at all: programs that clean up delete its file. */
  onMissing?: () => void;
}

/** A page that was visited. */
export interface Visit {
  url: string | null;
  title: string | null;
  /** Milliseconds since the epoch. */
  time: number | undefined;
}

const log = tagged('local-browser-history');

/** Visited pages, the latest first. None when the history can't be read. */
export async function queryBrowserHistory(options: BrowserHistoryOptions): Promise<SearchResult[]> {
  try {
    return await readBrowserHistory(options);
  } catch (error) {
    log.errorRemoteNoPii(databases[kindOf(options.browser)].failure, error);
    return [];
  }
}

/** `queryBrowserHistory` for callers who have to know when it failed. */
export async function readBrowserHistory(options: BrowserHistoryOptions): Promise<SearchResult[]> {
  const visits = await readVisits(options);
  return visits.length ? toHistoryResults(visits, options) : [];
}

async function readVisits({
  browser,
  profile,
  limit = 10_000,
  sinceTimestamp,
  urlPrefixFilter = [],
  inspect,
  onMissing,
}: BrowserHistoryOptions): Promise<Visit[]> {
  const form = databases[kindOf(browser)];
  const { file, table, timeColumn, toMs, fromMs } = form;
  const folder = findProfileFolder(browser, profile);
  const path = folder && join(folder, file);
  const changedAt = path && (await databaseChangedAt(path));
  if (!changedAt) {
    onMissing?.();
    return [];
  }
  if (sinceTimestamp !== undefined && changedAt <= sinceTimestamp) return [];

  // Bookmarks stand there as well, and stay when the history is cleared.
  const conditions = ['url IS NOT NULL', `${timeColumn} > 0`];
  const values: SQLInputValue[] = [];
  if (urlPrefixFilter.length) {
    conditions.push(`(${urlPrefixFilter.map(() => "url LIKE ? ESCAPE '\\'").join(' OR ')})`);
    values.push(...urlPrefixFilter.map((prefix) => `${escapeSqlLike(prefix)}%`));
  }
  if (sinceTimestamp !== undefined) {
    conditions.push(`${timeColumn} > ?`);
    values.push(fromMs(sinceTimestamp));
  }
  // As a real number: the count of microseconds is larger than an integer may be here.
  const sql = `
    SELECT url, title, CAST(${timeColumn} AS REAL) AS time FROM ${table}
    WHERE ${conditions.join(' AND ')} ORDER BY ${timeColumn} DESC LIMIT ?
  `;
  const rows = await withBrowserDbCopy(path, (copy) => {
    inspect?.(copy, form);
    return copy.prepare(sql).all(...values, limit);
  });
  return rows.map(({ url, title, time }) => ({
    url: typeof url === 'string' ? url : null,
    title: typeof title === 'string' ? title : null,
    time: toMs(typeof time === 'number' ? time : undefined),
  }));
}

/** Edge keeps its history as Chrome does. */
function kindOf(browser: BrowserKey): keyof typeof databases {
  return browser === 'firefox' ? 'firefox' : 'chromium';
}

const databases = {
  chromium: {
    file: 'History',
    table: 'urls',
    timeColumn: 'last_visit_time',
    toMs: chromiumTimeToUnixMs,
    fromMs: unixMsToChromiumTime,
    failure: 'Failed to query Chromium History DB',
  },
  firefox: {
    file: 'places.sqlite',
    table: 'moz_places',
    timeColumn: 'last_visit_date',
    toMs: firefoxTimeToUnixMs,
    fromMs: unixMsToFirefoxTime,
    failure: 'Failed to query Firefox places DB',
  },
};
