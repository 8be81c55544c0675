import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';

export interface StagesOptions<Stage extends string> {
  /** All stages in their order; the same array each time. */
  stages: readonly Stage[];
  /** The stages begin anew each time this becomes true. */
  isRunning: boolean;
  /** Milliseconds, more than any stage takes. Animations don't end in pages that nobody sees. */
  longestStageMs: number;
  onComplete: (() => void) | undefined;
}

/** Goes from stage to stage as each is told to have ended, or has lasted too long. */
export function useStages<Stage extends string>({
  stages,
  isRunning,
  longestStageMs,
  onComplete,
}: StagesOptions<Stage>) {
  const [{ place, wasRunning }, setState] = useState({ place: 0, wasRunning: isRunning });
  if (wasRunning !== isRunning) setState({ place: 0, wasRunning: isRunning });

  /** Ends a stage. Does nothing while another one is on. */
  const end = useCallback(
    (ended: Stage) =>
      setState((state) =>
        stages[state.place] === ended ? { ...state, place: state.place + 1 } : state,
      ),
    [stages],
  );
  const latest = useRef(onComplete);
  useLayoutEffect(() => {
    latest.current = onComplete;
  });
  useEffect(() => {
    if (!isRunning) return;
    if (place === stages.length) return latest.current?.();
    const complete = () => setState((state) => ({ ...state, place: stages.length }));
    const timer = setTimeout(complete, longestStageMs);
    return () => clearTimeout(timer);
  }, [isRunning, place, stages, longestStageMs]);
  return { stage: (isRunning && stages[place]) || 'complete', end } as const;
}
