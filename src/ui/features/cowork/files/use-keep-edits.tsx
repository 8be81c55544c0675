import { type RefObject, useLayoutEffect } from 'react';
import { askBeforeLoss, useAskBeforeLeaving } from '#ui/page/ask-before-loss.tsx';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

/**
 * Nothing that the user has written goes without a question, whether they open another page or the owner of
 * `leaveRef` puts the text away. Returns what else has to run before that.
 */
export function useKeepEdits(
  hasEdits: boolean,
  leaveRef: RefObject<((leave: () => void) => void) | null>,
): (leave: () => void) => void {
  const ask = useStableCallback((leave: () => void) => {
    if (hasEdits) askBeforeLoss(leave);
    else leave();
  });
  useLayoutEffect(() => {
    leaveRef.current = ask;
    return () => {
      leaveRef.current = null;
    };
  }, [leaveRef, ask]);
  useAskBeforeLeaving(() => hasEdits);
  return ask;
}
