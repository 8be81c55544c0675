import type { DatabaseSync } from 'node:sqlite';
import type { HistoryExtent } from '#services/settings/settings-record.ts';

export interface HistoryTable {
  table: string;
  timeColumn: string;
  /** The time as it stands there, from milliseconds since the epoch. */
  fromMs(time: number): number;
}

const dayMs = 86_400_000;
/** Browsers keep a page for 90 days after its last visit. */
const oldAgeMs = 60 * dayMs;

export function measureHistory(history: DatabaseSync, table: HistoryTable): HistoryExtent {
  const { table: name, timeColumn: time } = table;
  const sql = `SELECT max(id) AS last FROM ${name} WHERE ${time} > 0 AND ${time} < ?`;
  const lastOld = Number(history.prepare(sql).get(table.fromMs(Date.now() - oldAgeMs))?.last ?? 0);
  return { readAt: Date.now(), lastOld, ...sumUp(history, table, lastOld) };
}

/**
 * The same after further visits; undefined when pages were deleted since. That is noticed at once, but of
 * some old pages once a day: the browser deletes them itself all the time.
 */
export function followHistory(
  history: DatabaseSync,
  table: HistoryTable,
  before: HistoryExtent,
): HistoryExtent | undefined {
  const { old, recent } = sumUp(history, table, before.lastOld, before.last);
  const isDue = Date.now() - before.readAt > dayMs || old < before.old / 2;
  if (recent !== before.recent || (isDue && old !== before.old)) return undefined;
  return { ...before, ...sumUp(history, table, before.lastOld), old: before.old };
}

function sumUp(
  history: DatabaseSync,
  { table, timeColumn }: HistoryTable,
  lastOld: number,
  last = Number.MAX_SAFE_INTEGER,
): Pick<HistoryExtent, 'last' | 'old' | 'recent'> {
  // A browser may give the number of the last page, once that is deleted, to the next one.
  const page = 'id + 1000 * length(url) + unicode(substr(url, -1)) * unicode(substr(url, -2))';
  const sql = `
    SELECT max(id) AS last, total(iif(id <= :lastOld, ${page}, 0)) AS old,
      total(iif(id > :lastOld, ${page}, 0)) AS recent
    FROM ${table} WHERE id <= :last AND ${timeColumn} > 0
  `;
  const row = history.prepare(sql).get({ lastOld, last });
  return { last: Number(row?.last ?? 0), old: Number(row?.old), recent: Number(row?.recent) };
}
