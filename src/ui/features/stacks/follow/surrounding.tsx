/*
 * Renders nothing, but runs the work that goes on beside the pages: two effects follow the stacks
 * and refresh the lists, and each returns its own end for React to call on unmount. A query loads
 * the items once there are stacks.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useAtomValue, useStore } from 'jotai';
import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { stacksAtom } from '../lists/stack-lists.ts';
import { followWhenShown } from './follow-when-shown.ts';
import { refreshListsOnChange } from './refresh-lists.ts';

/** Milliseconds. */
const keptForMs = 60_000;

/** Keeps the stacks of every page as they are elsewhere, and has the items of all loaded. */
export function Surrounding() {
  const store = useStore();
  const client = useQueryClient();
  useEffect(() => followWhenShown(store, client), [store, client]);
  useEffect(() => refreshListsOnChange(store, client), [store, client]);

  const hasStacks = Boolean(useAtomValue(stacksAtom)?.length);
  useQuery({
    queryKey: ['allStackItemsOneByOne'],
    // The result is only a mark of completion, since a query function mustn't resolve to
    // undefined.
    async queryFn() {
      await getp('stacks').listAllStackItemsOneByOne();
      return true;
    },
    enabled: hasStacks,
    staleTime: keptForMs,
    gcTime: keptForMs,
  });
  return null;
}
