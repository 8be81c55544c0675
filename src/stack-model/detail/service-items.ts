import { deepEqual } from 'fast-equals';
import type { StackItem } from '#api/records/stack.ts';
import { sortStackItems } from '../sort-items.ts';
import type { DetailItem, StackDetail } from './detail-entry.ts';
import { continueRow, type PendingItems } from './pending-items.ts';

/** Takes in the whole list of items that the stacks service tells. In display order. */
export function takeServiceItems(
  detail: StackDetail,
  serviceItems: readonly StackItem[],
  pending: PendingItems,
): StackDetail {
  const items = mergeServiceItems(detail, pending.reconcileTemporaryItems(serviceItems));
  return items === detail.items ? detail : { ...detail, items };
}

/**
 * Rows that show the same as before stay the same objects. While more pages are to come, the list
 * only gets what it has already: the others would stand at the wrong place.
 */
export function mergeServiceItems(
  detail: Pick<StackDetail, 'items' | 'nextCursor'>,
  serviceItems: readonly StackItem[],
): readonly DetailItem[] {
  const cached = detail.items;
  const ids = matchBy(({ api_file_id }) => api_file_id, cached, serviceItems);
  const links = matchBy(({ url }) => url, cached, serviceItems);
  const merged = detail.nextCursor
    ? sortStackItems(
        cached.flatMap((item) => {
          const match = ids.inService(item) ?? links.inService(item);
          if (match) return mergeRow(item, match);
          return links.isGone(item) ? [] : item;
        }),
      )
    : serviceItems.map((item) => {
        const match = ids.inCache(item) ?? links.inCache(item);
        return match ? mergeRow(match, item) : item;
      });
  const isSame =
    merged.length === cached.length && merged.every((item, index) => item === cached[index]);
  return isSame ? cached : merged;
}

function mergeRow(cached: DetailItem, item: StackItem): DetailItem {
  const row = continueRow(cached, item);
  return deepEqual(row, cached) ? cached : row;
}

/** Items of both lists belong together when each list has their key once. */
function matchBy(
  keyOf: (item: StackItem) => string | undefined,
  cached: readonly DetailItem[],
  service: readonly StackItem[],
) {
  const inCache = Map.groupBy(cached, keyOf);
  const inService = Map.groupBy(service, keyOf);
  const match =
    <Item extends StackItem>(own: Map<unknown, StackItem[]>, other: Map<unknown, Item[]>) =>
    (item: StackItem): Item | undefined => {
      const key = keyOf(item);
      const found = key ? other.get(key) : undefined;
      return found?.length === 1 && own.get(key)?.length === 1 ? found[0] : undefined;
    };
  return {
    inService: match(inCache, inService),
    inCache: match(inService, inCache),
    isGone: (item: StackItem) => {
      const key = keyOf(item);
      return !!key && !inService.has(key) && inCache.get(key)?.length === 1;
    },
  };
}
