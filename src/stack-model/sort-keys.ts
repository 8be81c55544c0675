import { generateKeyBetween, generateNKeysBetween } from 'fractional-indexing';
import type { Stack } from '#api/records/stack.ts';
import { compareValues } from '#runtime/compare-values.ts';

// Keys keep things in an order of the user's: between any two there is always room for another, so
// that nothing else has to change. They compare as plain texts.

export const compareSortKeys = compareValues<string>;

/** A key after the first and before the second, either of which may be absent. Fails if they aren't. */
export function generateSortKeyBetween(before?: string | null, after?: string | null): string {
  checkBounds(before, after);
  return generateKeyBetween(before, after);
}

/** How often the room between two keys is halved: one time in a million, two people get the same key. */
const halvings = 20;

/** Another key than anybody gets who asks for the same place at once. */
export function generateOwnSortKeyBetween(before?: string | null, after?: string | null): string {
  let low = generateSortKeyBetween(before, after);
  let high = after ?? generateSortKeyBetween(low);
  for (let halving = 0; halving < halvings; halving += 1) {
    const middle = generateSortKeyBetween(low, high);
    if (Math.random() < 0.5) low = middle;
    else high = middle;
  }
  return generateSortKeyBetween(low, high);
}

/** Several, increasing. */
export function generateSortKeysBetween(
  before: string | null | undefined,
  after: string | null | undefined,
  count: number,
): string[] {
  checkBounds(before, after);
  return generateNKeysBetween(before, after, count);
}

/** Whether another key can be made after it. */
export function isValidSortKey(key: string | null | undefined): key is string {
  if (!key) return false;
  try {
    generateSortKeyBetween(key);
    return true;
  } catch {
    return false;
  }
}

/** The generator itself takes bounds in either order, and any character beyond the first. */
function checkBounds(before?: string | null, after?: string | null): void {
  for (const key of [before, after]) {
    if (key != null && !/^[\dA-Za-z]+$/.test(key)) throw new Error(`Invalid sort key: ${key}`);
  }
  if (before != null && after != null && before >= after) {
    throw new Error(`No sort key fits between ${before} and ${after}`);
  }
}

/** No key holds it, and it comes before all characters that they hold. */
const separator = '-';

/**
 * What an item stores: its own key after that of its section, so that a sorted list of items has
 * them section by section. Undefined without a section key: the item then stores its own key alone.
 */
export function joinSectionSortKey(
  itemKey: string,
  sectionKey: string | null | undefined,
): string | undefined {
  return sectionKey ? `${sectionKey}${separator}${itemKey}` : undefined;
}

/** The item's own key, whether or not it stands after a section's. */
export function splitSectionSortKey(storedKey: string | null | undefined): string | undefined {
  return storedKey?.slice(storedKey.lastIndexOf(separator) + 1) || undefined;
}

/** The key for a stack that the user pins: it comes first. */
export function firstPinnedSortKey(pinned: readonly Stack[]): string {
  return generateSortKeyBetween(null, pinnedKeys(pinned).at(0));
}

/** The key for a stack that is pinned no longer. */
export function unpinnedSortKey(pinned: readonly Stack[]): string {
  return generateSortKeyBetween(pinnedKeys(pinned).at(-1));
}

function pinnedKeys(stacks: readonly Stack[]): string[] {
  return stacks
    .map(({ user_data }) => user_data?.pinned_sort_key)
    .filter(isValidSortKey)
    .sort(compareSortKeys);
}
