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
  const readAt = Date.now();
  const lastOld = Number(history.prepare(sql).get(table.fromMs(readAt - oldAgeMs))?.last ?? 0);
  return { readAt, lastOld, ...sumUp(history, table, { readAt, lastOld }) };
}

/**
 * The same after further visits; undefined when pages were deleted since. That is noticed at once, but of
 * some that weren't visited for long once a day: the browser deletes them itself all the time.
 */
export function followHistory(
  history: DatabaseSync,
  table: HistoryTable,
  before: HistoryExtent,
): HistoryExtent | undefined {
  const { old, recent, stillVisited } = sumUp(history, table, before, before.last);
  if (stillVisited < (before.stillVisited ?? 0)) return undefined;
  const isDue = Date.now() - before.readAt > dayMs || old < before.old / 2;
  if (recent !== before.recent || (isDue && old !== before.old)) return undefined;
  return { ...before, ...sumUp(history, table, before), old: before.old };
}

function sumUp(
  history: DatabaseSync,
  { table, timeColumn, fromMs }: HistoryTable,
  { readAt, lastOld }: Pick<HistoryExtent, 'readAt' | 'lastOld'>,
  last = Number.MAX_SAFE_INTEGER,
) {
  // A browser may give the number of the last page, once that is deleted, to the next one.
  const page = 'id + 1000 * length(url) + unicode(substr(url, -1)) * unicode(substr(url, -2))';
  const sql = `
    SELECT max(id) AS last, total(iif(id <= :lastOld, ${page}, 0)) AS old,
      total(iif(id > :lastOld, ${page}, 0)) AS recent,
      total(id <= :lastOld AND ${timeColumn} >= :oldTime) AS stillVisited
    FROM ${table} WHERE id <= :last AND ${timeColumn} > 0
  `;
  const row = history.prepare(sql).get({ lastOld, last, oldTime: fromMs(readAt - oldAgeMs) });
  return {
    last: Number(row?.last ?? 0),
    old: Number(row?.old),
    recent: Number(row?.recent),
    stillVisited: Number(row?.stillVisited),
  };
}
