import type { StackItem, StackSection } from '#api/records/stack.ts';
import { isDefined } from '#runtime/present-values.ts';
import { sectionIdOrDefault } from './sections.ts';
import {
  compareSortKeys,
  generateSortKeyBetween,
  generateSortKeysBetween,
  isValidSortKey,
  joinSectionSortKey,
  splitSectionSortKey,
} from './sort-keys.ts';
import type { StackItemEdit } from './stack-edits.ts';

/** A new key for one item, as the stacks service takes it. */
export type ItemKeyUpdate = StackItemEdit & { '.tag': 'shortcut'; sort_key: string };

export function shortcutSortKeyUpdate({ api_file_id = '' }: StackItem, key: string): ItemKeyUpdate {
  return { '.tag': 'shortcut', api_file_id, sort_key: key };
}

/**
 * The items in the same order, each section's with keys that are valid, unique and increasing and
 * that begin with the section's. Only those change that have to; the list itself comes back when none
 * has. Items of a section without a key stay as they are.
 */
export function repairSectionPrefixedItemKeys<Item extends StackItem>(
  items: readonly Item[],
  sections: readonly StackSection[],
): readonly Item[] {
  const sectionKeys = new Map(sections.map(({ id, sort_key }) => [id, sort_key]));
  /** By section: the last key of an item, without the section's. Later ones only grow. */
  const lastKeys = new Map<string, string>();
  let hasChanged = false;
  const repaired = items.map((item) => {
    const sectionId = sectionIdOrDefault(item);
    const sectionKey = sectionKeys.get(sectionId);
    if (!sectionKey) return item;
    const last = lastKeys.get(sectionId);
    const ownKey = splitSectionSortKey(item.sort_key);
    const key =
      isValidSortKey(ownKey) && isAfter(ownKey, last) ? ownKey : generateSortKeyBetween(last);
    lastKeys.set(sectionId, key);
    const sort_key = joinSectionSortKey(key, sectionKey);
    if (sort_key === item.sort_key) return item;
    hasChanged = true;
    return { ...item, sort_key };
  });
  return hasChanged ? repaired : items;
}

/** The items that a repair has changed: what there is to send. */
export function changedItems<Item extends StackItem>(
  before: readonly Item[],
  after: readonly Item[],
): Item[] {
  return before === after ? [] : after.filter((item, index) => item !== before[index]);
}

/** Where the first item is whose key breaks the rules of its section: the length when none does. */
export function firstInvalidItemKeyIndex(
  links: readonly StackItem[],
  sectionKey: string | undefined,
): number {
  let last: string | undefined;
  for (const [index, { sort_key }] of links.entries()) {
    const key = splitSectionSortKey(sort_key);
    const isGood =
      isValidSortKey(key) && storedKey(key, sectionKey) === sort_key && isAfter(key, last);
    if (!isGood) return index;
    last = key;
  }
  return links.length;
}

export interface AppendPlan {
  /** Changes of the items that need a new key first. */
  existingItemUpdates: ItemKeyUpdate[];
  repairedLinks: ItemKeyUpdate[];
  /** Keys of the items that are there, in order. */
  sortKeys: string[];
  /** For the appended items. They still need the section's key: `joinSectionSortKey`. */
  newSortKeys: string[];
  /** What the new keys come after, without the section's key. */
  previousSortKey: string | undefined;
}

/** Makes room at the end of a section: items keep their keys up to the first that has a bad one. */
export function planAppendToSection(section: {
  appendCount: number;
  sectionKey: string | undefined;
  sectionLinks: readonly StackItem[];
}): AppendPlan {
  const { appendCount, sectionKey, sectionLinks } = section;
  const start = firstInvalidItemKeyIndex(sectionLinks, sectionKey);
  const front = sectionLinks.slice(0, start);
  const rest = sectionLinks.slice(start);
  const lastOfFront = splitSectionSortKey(front.at(-1)?.sort_key);
  const keys = generateSortKeysBetween(lastOfFront, null, rest.length + appendCount);
  const keysOfRest = keys.slice(0, rest.length);
  const updates = keysOfRest.flatMap((key, index) => {
    const link = rest[index] as StackItem;
    const sort_key = storedKey(key, sectionKey);
    return sort_key === link.sort_key ? [] : [shortcutSortKeyUpdate(link, sort_key)];
  });
  return {
    existingItemUpdates: updates,
    repairedLinks: updates,
    sortKeys: [
      ...front.map(({ sort_key }) => sort_key).filter(isDefined),
      ...keysOfRest.map((key) => storedKey(key, sectionKey)),
    ],
    newSortKeys: keys.slice(rest.length),
    previousSortKey: keysOfRest.at(-1) ?? lastOfFront,
  };
}

function storedKey(key: string, sectionKey: string | undefined): string {
  return joinSectionSortKey(key, sectionKey) ?? key;
}

function isAfter(key: string, last: string | undefined): boolean {
  return last === undefined || compareSortKeys(key, last) > 0;
}
