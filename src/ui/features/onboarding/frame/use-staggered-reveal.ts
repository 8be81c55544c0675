import { useEffect, useEffectEvent, useState } from 'react';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';

export interface StaggeredReveal {
  count: number;
  /** Milliseconds between two items; the next one is the time after the last item. */
  stepMs: number;
  tailMs: number;
  hasStarted: boolean;
  /** Called once. */
  onComplete?: (() => void) | undefined;
}

/** Lets things appear one after the other. Tells which are visible; the others keep their places. */
export function useStaggeredReveal({
  count,
  stepMs,
  tailMs,
  hasStarted,
  onComplete,
}: StaggeredReveal): (index: number) => boolean {
  const isAtOnce = useReducedMotion() || count === 0;
  const [visibleCount, setVisibleCount] = useState(0);
  const [isComplete, setIsComplete] = useState(false);
  const complete = useEffectEvent(() => {
    setIsComplete(true);
    onComplete?.();
  });
  useEffect(() => {
    if (!hasStarted || isComplete) return;
    if (isAtOnce) return complete();
    const timers = Array.from({ length: count }, (_, index) =>
      setTimeout(() => setVisibleCount(index + 1), index * stepMs),
    );
    timers.push(setTimeout(complete, (count - 1) * stepMs + tailMs));
    return () => timers.forEach(clearTimeout);
  }, [hasStarted, isComplete, isAtOnce, count, stepMs, tailMs]);
  return (index) => hasStarted && (isComplete || isAtOnce || index < visibleCount);
}
