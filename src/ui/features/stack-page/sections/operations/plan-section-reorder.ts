import type { StackItem, StackSection } from '#api/records/stack.ts';
import { generateSectionKeyBetween } from '#stack-model/detail/section-list.ts';
import { type ItemKeyUpdate, shortcutSortKeyUpdate } from '#stack-model/item-sort-keys.ts';
import { repairSectionSortKeys, sectionIdOrDefault } from '#stack-model/sections.ts';
import { joinSectionSortKey, splitSectionSortKey } from '#stack-model/sort-keys.ts';
import { isShortcutItem } from '#stack-model/stack.ts';

export interface SectionOrder {
  /** All sections in their new order, with the sort keys that say so. */
  sections: readonly StackSection[];
  /** The sections that have another sort key than before. */
  rekeyed: { sectionId: string; sortKey: string }[];
  /** Items begin with the key of their section: theirs change along. */
  itemUpdates: ItemKeyUpdate[];
}

/** What changes when a section moves: as a rule its own key, and those of its items. */
export function planSectionReorder(request: {
  /** All sections in their new order, with their old sort keys. */
  sections: readonly StackSection[];
  movedId: string;
  items: readonly StackItem[];
  /** Whether sections have keys for their order. */
  hasSortKeys: boolean;
}): SectionOrder {
  const { sections: ordered, movedId, items, hasSortKeys } = request;
  if (!hasSortKeys) return { sections: ordered, rekeyed: [], itemUpdates: [] };
  const place = ordered.findIndex(({ id }) => id === movedId);
  const moved = ordered[place];
  const sort_key = generateSectionKeyBetween(ordered[place - 1], ordered[place + 1]);
  const sections = repairSectionSortKeys(
    moved ? ordered.with(place, { ...moved, sort_key }) : ordered,
  );
  const oldKeys = new Map(ordered.map((section) => [section.id, section.sort_key]));
  const rekeyed = sections.flatMap(({ id: sectionId, sort_key: sortKey }) =>
    sectionId && sortKey && oldKeys.get(sectionId) !== sortKey ? [{ sectionId, sortKey }] : [],
  );
  const newKeys = new Map(rekeyed.map(({ sectionId, sortKey }) => [sectionId, sortKey]));
  const itemUpdates = items.flatMap((item) => {
    const sectionKey = newKeys.get(sectionIdOrDefault(item));
    const ownKey = splitSectionSortKey(item.sort_key);
    const key = ownKey && joinSectionSortKey(ownKey, sectionKey);
    return key && isShortcutItem(item) ? [shortcutSortKeyUpdate(item, key)] : [];
  });
  return { sections, rekeyed, itemUpdates };
}
