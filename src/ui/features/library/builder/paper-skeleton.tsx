/*
 * Draws placeholder boxes in the outline of a text: two lines at the top, then three parts of
 * three lines each. It is hidden from screen readers.
 */
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './builder.css.ts';

/** The places of a text that is being written. */
export function PaperSkeleton() {
  // The part widths are also the React keys, so they must differ. The last line of a part is twice
  // its width: 120 gives 240.
  return (
    <div className={styles.skeleton} aria-hidden="true">
      <Skeleton.Box width={300} height={22} />
      <Skeleton.Box width={180} height={12} />
      {[120, 150, 130].map((width) => (
        <div key={width} className={styles.skeletonPart}>
          <Skeleton.Box width={width} height={16} />
          <Skeleton.Box width={330} height={12} />
          <Skeleton.Box width={width * 2} height={12} />
        </div>
      ))}
    </div>
  );
}
