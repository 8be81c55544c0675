import { deepEqual } from 'fast-equals';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { AssistRecord } from '#services/assist-data/records.ts';
import type { RecordRules } from '#services/assist-data/synced-records.ts';

/**
 * Somebody renames a template at work whose text they have changed at home: each field keeps its last change. Where
 * both machines have changed the same one, the last to save wins; but the text of a template has what was written on
 * either.
 */
export function joinFields<Item extends AssistRecord>(rules: RecordRules<Item>): RecordRules<Item> {
  return {
    ...rules,
    looksBeforeSaving: true,
    toBase: (item) => item,
    meet(mine, theirs, isSettled) {
      // Somebody has gone on with it after it was deleted here, and saved that.
      if (mine.isDeleted && !mine.isUnsent && isSettled && !hasSameContent(mine.item, theirs)) {
        return { item: theirs };
      }
      const next = rules.meet(mine, theirs, isSettled);
      if (!mine.isUnsent || mine.isDeleted) return next;
      const news = findNews(mine.item, theirs, mine.bases ?? []);
      if (Object.keys(news).length === 0) return next;
      return { ...next, item: { ...next.item, ...news }, bases: [theirs] };
    },
  };
}

/** The cloud's notes on it change by saving alone. */
function hasSameContent<Item extends AssistRecord>(one: Item, other: Item): boolean {
  // What is absent there may be undefined here.
  return Object.keys({ ...one, ...other }).every(
    (field) =>
      field === 'dataId' ||
      field === 'rev' ||
      deepEqual(Reflect.get(one, field), Reflect.get(other, field)),
  );
}

/** What was changed there, and not here, and the text that both have changed. */
function findNews<Item extends AssistRecord>(
  mine: Item,
  { dataId: _, rev: __, ...theirs }: Item,
  bases: readonly Item[],
): Partial<Item> {
  const isKnown = (field: string, value: unknown) =>
    bases.some((base) => deepEqual(Reflect.get(base, field), value));
  const news = Object.entries(theirs).flatMap(([field, value]) => {
    if (isKnown(field, value)) return [];
    const own: unknown = Reflect.get(mine, field);
    if (isKnown(field, own)) return [[field, value]];
    const before: unknown = bases.length > 0 && Reflect.get(bases.at(-1) ?? {}, field);
    const isText = [before, own, value].every((one) => typeof one === 'string');
    if (field !== 'templateContent' || !isText) return [];
    const joined = mergeLines(String(before), String(own), String(value));
    return joined === own ? [] : [[field, joined]];
  });
  return Object.fromEntries(news) as Partial<Item>;
}
