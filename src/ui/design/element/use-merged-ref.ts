/*
 * Hands one element to two refs through a single callback ref, memoized so that React attaches
 * anew only when one of the two refs changes. Each attach returns its own undo, and the cleanup
 * runs both.
 */
import { type Ref, type RefCallback, useCallback } from 'react';

/** One ref for an element that two owners want to know. */
export function useMergedRef<Instance>(
  first: Ref<Instance> | undefined,
  second: Ref<Instance> | undefined,
): RefCallback<Instance> {
  return useCallback(
    (instance) => {
      const detachFirst = attach(first, instance);
      const detachSecond = attach(second, instance);
      return () => {
        detachFirst();
        detachSecond();
      };
    },
    [first, second],
  );
}

function attach<Instance>(ref: Ref<Instance> | undefined, instance: Instance | null): () => void {
  if (!ref) return () => {};
  if (typeof ref === 'function') {
    const detach = ref(instance);
    // A callback ref that returns no cleanup is told null instead, as React itself would do.
    return typeof detach === 'function' ? detach : () => void ref(null);
  }
  ref.current = instance;
  return () => {
    ref.current = null;
  };
}
