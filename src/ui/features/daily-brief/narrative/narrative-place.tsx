/*
 * Fills the narrative's space with the thinking steps and, below them, skeleton lines that are
 * hidden from screen readers.
 */
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './narrative.css.ts';
import { DailyBriefThinkingSteps, type DailyBriefThinkingStepsProps } from './thinking-steps.tsx';

/** Where the narrative will stand, and what the assistant does until then. */
export function NarrativePlace(props: DailyBriefThinkingStepsProps) {
  return (
    <div className={styles.place}>
      <DailyBriefThinkingSteps {...props} />
      <div aria-hidden="true" className={styles.lines}>
        {lineWidths.map((width) => (
          <Skeleton.Box key={width} height={12} style={{ width }} />
        ))}
      </div>
    </div>
  );
}

/**
 * Each width also serves as the React key of its line, so no two may be equal.
 */
const lineWidths = ['96%', '62%', '92%', '54%', '98%', '48%'];
