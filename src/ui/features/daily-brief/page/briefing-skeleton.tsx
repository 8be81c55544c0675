/*
 * Draws placeholders for the teammates part of the tab while the cards are loading: a row of
 * chips, and below it sections with a head, a line of text and two rows.
 */
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './page.css.ts';

/**
 * Serves three ends: widths of the chips, React keys, and the number of sections. The values must
 * differ from each other, and a fourth would add both a chip and a section.
 */
const chipWidths = [100, 85, 110];

/** In the size of what the people around the user are working on. */
export function DailyBriefingSkeleton() {
  // Hidden from screen readers, since empty boxes tell them nothing.
  return (
    <div aria-hidden="true" data-testid="daily-briefing-skeleton" className={styles.skeleton}>
      <div className={styles.skeletonRow}>
        {chipWidths.map((width) => (
          <Skeleton.Box key={width} width={width} height={24} withBorderRadius="large" />
        ))}
      </div>
      {chipWidths.map((section) => (
        <div key={section} className={styles.skeletonSection}>
          <div className={styles.skeletonRow}>
            <Skeleton.Avatar />
            <Skeleton.Box width={120} height={14} />
            <Skeleton.Box width={110} height={28} />
          </div>
          <Skeleton.Box width={250} height={12} />
          {[1, 2].map((row) => (
            <div key={row} className={styles.skeletonRow}>
              <Skeleton.Box width={16} height={16} />
              <Skeleton.Box width={200} height={12} />
            </div>
          ))}
        </div>
      ))}
    </div>
  );
}
