/*
 * Draws a card in which lines seem to be written without end. Two phases take turns, driven by the
 * ends of CSS animations instead of timers. First the last line grows; then all lines move up
 * while the first one fades. When that is over, the first line is dropped, a new one is added at
 * the bottom, and the cycle starts again. Without animation no such event comes, so the lines stay
 * as they were first drawn.
 */
import { type AnimationEvent, useState } from 'react';
import { v4 as randomId } from 'uuid';
import { joinClasses } from '../element/join-classes.ts';
import { Box } from '../layout/box.tsx';
import { Column } from '../layout/column.tsx';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './loaders.css.ts';

export interface WritingSkeletonLoaderProps {
  /** How many lines are there at a time. */
  rows?: number;
  animate?: boolean;
}

interface Line {
  /**
   * Stays with the line while its index goes down, so that React removes the element that faded
   * out instead of reusing it for the next line.
   */
  key: string;
  /** Percent. */
  width: number;
}

interface Draft {
  phase: 'filling_bottom' | 'scrolling_up';
  lines: readonly Line[];
  /** Counts over the life of the draft. */
  nextIndex: number;
}

/** A document that is being written, without end. */
export function WritingSkeletonLoader({ rows = 4, animate = true }: WritingSkeletonLoaderProps) {
  const { hasReducedMotion } = usePrefersReducedMotion();
  // Motions of no length would follow each other without a pause.
  const isAnimated = animate && !hasReducedMotion;
  // An initializer function, so that random keys are not drawn again in every render.
  const [{ phase, lines }, setDraft] = useState<Draft>(() => ({
    phase: 'filling_bottom',
    lines: Array.from({ length: rows }, (_, index) => createLine(index)),
    nextIndex: rows,
  }));

  // Animation ends bubble, so one handler hears all lines. After a shift every line reports its
  // end, but just the first one ran `shiftUpAndFadeOut`; the others are ignored, and the draft
  // moves on by a single line.
  function goOn({ animationName }: AnimationEvent) {
    if (animationName === styles.extend) {
      setDraft((draft) => ({ ...draft, phase: 'scrolling_up' }));
    } else if (animationName === styles.shiftUpAndFadeOut) {
      setDraft((draft) => ({
        phase: 'filling_bottom',
        lines: [...draft.lines.slice(1), createLine(draft.nextIndex)],
        nextIndex: draft.nextIndex + 1,
      }));
    }
  }

  function motionOf(index: number): string | false {
    if (!isAnimated) return false;
    if (phase === 'filling_bottom') return index === lines.length - 1 && styles.extending;
    return index === 0 ? styles.leaving : styles.shifting;
  }

  return (
    <Box className={styles.card} paddingX="20" paddingTop="24" paddingBottom="100">
      <Column gap="20">
        <div data-testid="title-skeleton" className={styles.title} />
        <Column gap="20" onAnimationEnd={goOn}>
          {lines.map(({ key, width }, index) => (
            <div key={key} data-testid="line-skeleton-container" style={{ width: `${width}%` }}>
              <div className={joinClasses(styles.line, motionOf(index))} />
            </div>
          ))}
        </Column>
      </Column>
    </Box>
  );
}
WritingSkeletonLoader.displayName = 'WritingSkeletonLoader';

/** Widths between 60 and 95 percent that seem to follow no rule. */
function createLine(index: number): Line {
  // The product stays between -1 and 1, so the width is at most 17.5 away from 77.5. Index 1 gives
  // about 0.947 * 17.5 + 77.5, rounded to 94.1.
  const width = 77.5 + Math.sin(1.7 * index) * Math.cos(0.3 * index) * 17.5;
  return { key: `draftLine-${randomId()}`, width: Math.round(width * 10) / 10 };
}
