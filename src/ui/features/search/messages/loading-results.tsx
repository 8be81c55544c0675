import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import * as styles from './messages.css.ts';

export interface LoadingResultsProps {
  count?: number;
  /** Milliseconds by which the light reaches each row later than the one above. */
  staggerMs?: number;
  singleLine?: boolean;
}

/** Rows as they will be, while the search is under way. */
export function LoadingResults({
  count = 10,
  staggerMs = 0,
  singleLine = false,
}: LoadingResultsProps) {
  return Array.from({ length: count }, (_, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
    <LoadingResultSkeleton key={index} delayMs={index * staggerMs} singleLine={singleLine} />
  ));
}

export interface LoadingResultSkeletonProps {
  delayMs?: number;
  singleLine?: boolean;
}

export function LoadingResultSkeleton({
  delayMs = 0,
  singleLine = false,
}: LoadingResultSkeletonProps) {
  return (
    <div
      className={styles.ghost}
      style={inlineVars({ [styles.shimmerDelay]: `${delayMs}ms` })}
      aria-hidden="true"
      data-testid="loading-result"
    >
      <span className={styles.ghostIcon} />
      <span className={styles.ghostTexts}>
        <span className={styles.ghostBar({ part: 'title' })} />
        <span className={styles.ghostBar({ part: 'facts' })} />
        {!singleLine && (
          <>
            <span className={styles.ghostBar({ part: 'firstLine' })} />
            <span className={styles.ghostBar({ part: 'secondLine' })} />
          </>
        )}
      </span>
    </div>
  );
}
