import { atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { stackItemsMapAtom } from './stack-lists.ts';

/** How many items a stack has: as this device knows it, else as its list tells. */
export function useItemCount({
  namespace_id,
  sharing_id,
  item_count,
}: Pick<Stack, 'namespace_id' | 'sharing_id' | 'item_count'>): number {
  const id = namespace_id ?? sharing_id ?? '';
  const localCount = useAtomValue(
    useMemo(() => atom((get) => get(stackItemsMapAtom)?.get(id)?.length), [id]),
  );
  return localCount || (item_count?.count ?? 0);
}
