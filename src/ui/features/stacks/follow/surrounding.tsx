import { useQuery } from '@tanstack/react-query';
import { useAtomValue, useStore } from 'jotai';
import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { stacksAtom } from '../lists/stack-lists.ts';
import { followStacks } from './follow-stacks.ts';

/** Milliseconds. */
const keptForMs = 60_000;

/** Keeps the stacks of every page as they are elsewhere, and has the items of all loaded. */
export function Surrounding() {
  const store = useStore();
  useEffect(() => followStacks(store, stackDetails), [store]);

  const hasStacks = Boolean(useAtomValue(stacksAtom)?.length);
  useQuery({
    queryKey: ['allStackItemsOneByOne'],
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
