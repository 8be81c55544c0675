import { deepEqual } from 'fast-equals';
import type { AssistRecord } from '#services/assist-data/records.ts';
import type { RecordRules } from '#services/assist-data/synced-records.ts';

/**
 * Somebody renames a template at work whose text they have changed at home: each field keeps its last change. Only
 * where both machines have changed the same one, the last to save wins.
 */
export function joinFields<Item extends AssistRecord>(rules: RecordRules<Item>): RecordRules<Item> {
  return {
    ...rules,
    looksBeforeSaving: true,
    toBase: (item) => item,
    meet(mine, theirs, isSettled) {
      const next = rules.meet(mine, theirs, isSettled);
      if (!mine.isUnsent || mine.isDeleted) return next;
      const news = findNews(mine.item, theirs, mine.bases ?? []);
      if (Object.keys(news).length === 0) return next;
      return { ...next, item: { ...next.item, ...news }, bases: [theirs] };
    },
  };
}

/** What was changed there, and not here. */
function findNews<Item extends AssistRecord>(
  mine: Item,
  { dataId: _, rev: __, ...theirs }: Item,
  bases: readonly Item[],
): Partial<Item> {
  const isKnown = (field: string, value: unknown) =>
    bases.some((base) => deepEqual(Reflect.get(base, field), value));
  const news = Object.entries(theirs).filter(
    ([field, value]) => !isKnown(field, value) && isKnown(field, Reflect.get(mine, field)),
  );
  return Object.fromEntries(news) as Partial<Item>;
}
