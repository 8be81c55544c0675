/*
 * Draws a card with a bar for the search field and a row per result, made of an icon next to two
 * lines. The pulse is an endless CSS animation and the rows differ in their delay alone, so the
 * component needs neither state nor a timer.
 */
import { joinClasses } from '../element/join-classes.ts';
import { Box } from '../layout/box.tsx';
import { Column } from '../layout/column.tsx';
import * as styles from './loaders.css.ts';

export interface SearchResultsSkeletonLoaderProps {
  numResults?: number;
  animate?: boolean;
}

/** Stands for a search field and what it found. */
export function SearchResultsSkeletonLoader({
  numResults = 3,
  animate = true,
}: SearchResultsSkeletonLoaderProps) {
  return (
    <Box className={styles.card} paddingX="20" paddingY="24">
      <Column gap="20">
        <div className={styles.searchBar} />
        <Column gap="20">
          {Array.from({ length: numResults }, (_, row) => {
            // The shapes of a row share one delay. Row 3 gets 6 / 10 = 0.6 seconds, where 3 * 0.2
            // would give 0.6000000000000001. Without `animate` neither the class nor the delay is
            // set.
            const shape = (className: string) => ({
              className: joinClasses(className, animate && styles.pulsing),
              // Seconds, so that the rows light up one after another.
              ...(animate && { style: { animationDelay: `${(row * 2) / 10}s` } }),
            });
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: the rows are all the same
              <div key={row} data-testid="skeleton-result" className={styles.result}>
                <div {...shape(styles.resultIcon)} />
                <Column gap="8" className={styles.resultLines}>
                  <div {...shape(styles.line)} />
                  <div {...shape(styles.shorterLine)} />
                </Column>
              </div>
            );
          })}
        </Column>
      </Column>
    </Box>
  );
}
SearchResultsSkeletonLoader.displayName = 'SearchResultsSkeletonLoader';
