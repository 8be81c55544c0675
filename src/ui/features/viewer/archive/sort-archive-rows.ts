/*
 * Orders the rows of an archive folder by name or size. With no sorting the very array that came
 * in goes back.
 */
import type { listArchiveEntries } from '../queries/archive-contents-query.ts';

export type ArchiveRow = ReturnType<typeof listArchiveEntries>[number];

export interface ArchiveSorting {
  column: 'name' | 'size';
  direction: 'asc' | 'desc';
}

/**
 * With numeric, "file2" comes before "file10".
 */
const names = new Intl.Collator(undefined, { numeric: true, caseFirst: 'upper' });

/** Without a sorting they stay as the archive has them. */
export function sortArchiveRows(
  rows: readonly ArchiveRow[],
  sorting: ArchiveSorting | undefined,
): readonly ArchiveRow[] {
  if (!sorting) return rows;
  const sign = sorting.direction === 'asc' ? 1 : -1;
  const compare =
    sorting.column === 'name'
      ? (one: ArchiveRow, other: ArchiveRow) => names.compare(one.entry.name, other.entry.name)
      : (one: ArchiveRow, other: ArchiveRow) => sizeOf(one) - sizeOf(other);
  // toSorted copies, so the caller's rows stay as they are, and equal rows keep their order in
  // both directions.
  return rows.toSorted((one, other) => sign * compare(one, other));
}

/**
 * At -1 folders come before even an empty file of size 0, or last when descending.
 */
function sizeOf({ entry }: ArchiveRow): number {
  return entry.isDir ? -1 : entry.size;
}
