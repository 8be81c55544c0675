import { useEffect, useState } from 'react';

export type Stage = 'enter' | 'enter-done' | 'exit';

export interface EnterExitProps {
  /** Whether the element is there. It stays until it has left. */
  in?: boolean;
  onExited?: () => void;
}

/**
 * The stage of an element that enters and leaves, which its styles read from `data-stage`; absent
 * when there is nothing to draw. `exitTime` is in milliseconds.
 */
export function useEnterExit(
  { in: isIn = true, onExited }: EnterExitProps,
  exitTime: number,
): Stage | undefined {
  const [stage, setStage] = useState<Stage | undefined>(isIn ? 'enter' : undefined);
  const wanted = isIn ? (stage === 'enter-done' ? stage : 'enter') : stage && 'exit';
  // The very render that changes `in` draws the new stage already.
  if (wanted !== stage) setStage(wanted);

  useEffect(() => {
    if (wanted === 'enter') {
      const frame = requestAnimationFrame(() => setStage('enter-done'));
      return () => cancelAnimationFrame(frame);
    }
    if (wanted === 'exit') {
      const timer = setTimeout(() => {
        setStage(undefined);
        onExited?.();
      }, exitTime);
      return () => clearTimeout(timer);
    }
    return undefined;
  }, [wanted, exitTime, onExited]);

  return wanted;
}
