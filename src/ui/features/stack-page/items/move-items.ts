import type { StackItem } from '#api/records/stack.ts';
import { firstInvalidItemKeyIndex } from '#stack-model/item-sort-keys.ts';
import { sectionIdOrDefault } from '#stack-model/sections.ts';
import {
  generateSortKeysBetween,
  joinSectionSortKey,
  splitSectionSortKey,
} from '#stack-model/sort-keys.ts';
import type { StackItemEdit } from '#stack-model/stack-edits.ts';

export interface ItemMove {
  sectionId: string;
  /** The section's sort key, where sections have one. */
  sectionKey: string | undefined;
  /** What the section shows now, in its order. */
  sectionItems: readonly StackItem[];
  /** In the order that they are to have. Some may be in the section already. */
  moved: readonly StackItem[];
  /** A place between the section's items as they stand: 0 is before the first. */
  position: number;
}

/**
 * What changes when items go to a place in a section: as a rule only their own keys. Where the others
 * have keys that leave no room between them, they get new ones. Empty when everything stays.
 */
export function planItemMove(move: ItemMove): StackItemEdit[] {
  const { sectionId, sectionKey, sectionItems, moved, position } = move;
  const isMoved = new Set(moved.map(({ api_file_id }) => api_file_id));
  const stays = ({ api_file_id }: StackItem) => !isMoved.has(api_file_id);
  const before = sectionItems.slice(0, position).filter(stays);
  const after = sectionItems.slice(position).filter(stays);
  const order = [...before, ...moved, ...after];
  if (
    order.length === sectionItems.length &&
    order.every(({ api_file_id }, index) => api_file_id === sectionItems[index]?.api_file_id)
  ) {
    return [];
  }

  const others = [...before, ...after];
  const hasRoom = firstInvalidItemKeyIndex(others, sectionKey) === others.length;
  const keyed = hasRoom ? moved : order;
  const keys = hasRoom
    ? generateSortKeysBetween(
        splitSectionSortKey(before.at(-1)?.sort_key),
        splitSectionSortKey(after[0]?.sort_key),
        moved.length,
      )
    : generateSortKeysBetween(null, null, order.length);
  return keyed.flatMap((item, index) => {
    const key = keys[index] ?? '';
    const sort_key = joinSectionSortKey(key, sectionKey) ?? key;
    const isElsewhere = sectionIdOrDefault(item) !== sectionId;
    if (!item.api_file_id || (sort_key === item.sort_key && !isElsewhere)) return [];
    return {
      api_file_id: item.api_file_id,
      sort_key,
      ...(isElsewhere && { parent_section_id: sectionId }),
    };
  });
}
