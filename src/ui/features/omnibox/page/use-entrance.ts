import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';

/** What appears at the moment: the outline of the bar, what is in it, the controls below that. */
export type EntranceStage = 'outline' | 'content' | 'controls' | 'complete';

const nextStage = { outline: 'content', content: 'controls', controls: 'complete' } as const;

/** Milliseconds: longer than any stage takes. Animations don't end in pages that nobody sees. */
const longestStageMs = 1000;

/** Lets a bar appear step by step each time `isEntering` becomes true. */
export function useEntrance(isEntering: boolean, onComplete: (() => void) | undefined) {
  const hasReducedMotion = useReducedMotion();
  const [{ stage, wasEntering }, setState] = useState<{
    stage: EntranceStage;
    wasEntering: boolean;
  }>({
    stage: 'outline',
    wasEntering: isEntering,
  });
  if (wasEntering !== isEntering) setState({ stage: 'outline', wasEntering: isEntering });

  /** Does nothing when another stage is on. */
  const end = useCallback((ended: keyof typeof nextStage) => {
    setState((state) => (state.stage === ended ? { ...state, stage: nextStage[ended] } : state));
  }, []);
  const latest = useRef(onComplete);
  useLayoutEffect(() => {
    latest.current = onComplete;
  });
  useEffect(() => {
    if (!isEntering) return;
    if (stage === 'complete') return latest.current?.();
    const complete = () => setState((state) => ({ ...state, stage: 'complete' }));
    const timer = setTimeout(complete, hasReducedMotion ? 0 : longestStageMs);
    return () => clearTimeout(timer);
  }, [isEntering, stage, hasReducedMotion]);
  return { stage: isEntering && !hasReducedMotion ? stage : 'complete', end } as const;
}
