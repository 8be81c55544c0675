import { useEffect, useState } from 'react';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import { type DraftSteps, takeSteps, toDraftSteps } from './draft-steps.ts';

/** Milliseconds for a word, as long as the whole takes no longer than the user wants to wait. */
const wordMs = 18;
const longestMs = 2500;

/**
 * The draft to show. What the assistant has written comes word by word, so that its reader can follow; it is
 * stored whole already.
 *
 * @param written the draft as the assistant last wrote it.
 */
export function useGrowingDraft(draft: string, written: string | undefined) {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const [seen, setSeen] = useState({ draft, written });
  const [steps, setSteps] = useState<DraftSteps>();
  const [count, setCount] = useState(0);
  if (seen.draft !== draft || seen.written !== written) {
    setSeen({ draft, written });
    if (seen.written !== written && written === draft && !hasReducedMotion) {
      setSteps(toDraftSteps(seen.draft, draft));
      setCount(0);
    }
  }

  useEffect(() => {
    if (!steps) return;
    const { length } = steps.written;
    const duration = Math.min(length * wordMs, longestMs);
    const start = performance.now();
    let frame = 0;
    const grow = (now: number) => {
      const part = duration > 0 ? (now - start) / duration : 1;
      if (part >= 1) setSteps(undefined);
      else {
        setCount(Math.floor(Math.max(part, 0) * length));
        frame = requestAnimationFrame(grow);
      }
    };
    frame = requestAnimationFrame(grow);
    return () => cancelAnimationFrame(frame);
  }, [steps]);

  return {
    shownDraft: steps ? takeSteps(steps, count) : draft,
    isGrowing: steps !== undefined,
    /** The draft grows in its middle, not at its end. */
    isRewriting: Boolean(steps?.after),
    /** Ends the growing at once, for who doesn't want to wait for the rest. */
    showAll: () => setSteps(undefined),
  };
}
