import { useEffect, useState } from 'react';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

/**
 * For what is done with the newest version. Whoever has just changed the agent means the version that comes of
 * it: until then their last action waits.
 */
export function useWhenBuilt<Action extends string>(
  state: { isBuilding: boolean; hasFailed: boolean },
  actions: Readonly<Record<Action, () => void>>,
): { awaited: Action | undefined; act: (action: Action) => void } {
  const { isBuilding, hasFailed } = state;
  const [awaited, setAwaited] = useState<Action>();
  const perform = useStableCallback((action: Action) => actions[action]());
  useEffect(() => {
    if (isBuilding || !awaited) return;
    setAwaited(undefined);
    // The chat tells why, and offers another try.
    if (!hasFailed) perform(awaited);
  }, [isBuilding, hasFailed, awaited, perform]);
  return {
    awaited,
    act: (action) => (isBuilding ? setAwaited(action) : actions[action]()),
  };
}
