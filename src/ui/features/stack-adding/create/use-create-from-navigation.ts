import { useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { isNewStackState } from './new-stack-state.ts';
import { useCreateStackFlow } from './use-create-stack-flow.ts';

/**
 * For the page of new stacks: makes the stack that the page was opened with, once. Answers whether there
 * is one.
 */
export function useCreateFromNavigation(sessionId: string): boolean {
  const { state } = useLocation();
  const create = useCreateStackFlow(sessionId);
  const isBegun = useRef(false);
  const wanted = isNewStackState(state) ? state : undefined;
  useEffect(() => {
    if (!wanted || isBegun.current) return;
    isBegun.current = true;
    const { creationType: creationTypeTag, ...stack } = wanted;
    void create({ ...stack, creationTypeTag });
  }, [wanted, create]);
  return wanted !== undefined;
}
