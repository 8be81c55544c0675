import { useEffect, useMemo, useRef, useState } from 'react';
import { useLocation } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { isNewStackState } from './new-stack-state.ts';
import { useCreateStackFlow } from './use-create-stack-flow.ts';

/** Entries of the history whose stacks were begun: the way back to one makes no second. */
const begunEntries = new Set<string>();

/**
 * For the page of new stacks: makes the stack that the page was opened with, once. Gives what there is to show of
 * it meanwhile, if there is one.
 */
export function useCreateFromNavigation(sessionId: string): Pick<Stack, 'stack_data'> | undefined {
  const { state, key } = useLocation();
  const create = useCreateStackFlow(sessionId);
  const isBegun = useRef(false);
  const [isReturn] = useState(() => begunEntries.has(key));
  const wanted = !isReturn && isNewStackState(state) ? state : undefined;
  useEffect(() => {
    if (!wanted || isBegun.current) return;
    isBegun.current = true;
    begunEntries.add(key);
    const { creationType: creationTypeTag, ...stack } = wanted;
    void create({ ...stack, creationTypeTag });
  }, [wanted, key, create]);
  return useMemo(() => wanted && { stack_data: { name: wanted.name } }, [wanted]);
}
