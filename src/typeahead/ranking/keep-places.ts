import type { TypeaheadResult } from '../model.ts';
import { identityOf } from './row-identity.ts';

/**
 * Adds new rows to those that are shown without moving any of them: somebody may just be clicking.
 * New ones take the placeholders of their section, or join its end when nothing stands below it. For
 * others there is room at the end, without a heading.
 */
export function keepPlaces(
  shown: readonly TypeaheadResult[],
  ranked: readonly TypeaheadResult[],
  { total, hasCloudAnswered }: { total: number; hasCloudAnswered: boolean },
): TypeaheadResult[] {
  if (shown.length === 0) return [...ranked];
  const isSkeleton = ({ type }: TypeaheadResult) => type === 'skeleton';
  const known = new Set(shown.filter((row) => !isSkeleton(row)).map(identityOf));
  const added = ranked.filter((row) => !isSkeleton(row) && !known.has(identityOf(row)));

  const rows = shown.flatMap((row) => {
    if (!isSkeleton(row)) return row;
    const next = added.findIndex(({ sectionId }) => sectionId === row.sectionId);
    if (next >= 0) return added.splice(next, 1);
    return hasCloudAnswered ? [] : row;
  });
  for (const row of added.slice(0, Math.max(0, total - rows.length))) {
    const isBelowOthers = rows.some(({ sectionId }) => sectionId === row.sectionId);
    const fits = !isBelowOthers || rows.at(-1)?.sectionId === row.sectionId;
    rows.push(fits ? row : { ...row, sectionId: undefined });
  }
  return rows;
}
