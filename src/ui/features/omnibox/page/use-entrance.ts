import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import { useStages } from './use-stages.ts';

/** What appears: the outline of the bar, what is in it, the controls below that. */
const stages = ['outline', 'content', 'controls'] as const;
const longestStageMs = 1000;

/** Lets a bar appear step by step each time `isEntering` becomes true. */
export function useEntrance(isEntering: boolean, onComplete: (() => void) | undefined) {
  const hasReducedMotion = useReducedMotion();
  const { stage, end } = useStages({
    stages,
    isRunning: isEntering,
    longestStageMs: hasReducedMotion ? 0 : longestStageMs,
    onComplete,
  });
  return { stage: hasReducedMotion ? 'complete' : stage, end } as const;
}
