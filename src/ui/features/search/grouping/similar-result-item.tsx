import {
  formatResultUpdated,
  formatUpdatedAgo,
  getUpdateTime,
  HighlightedTitle,
  isDesktopLocalFileResult,
  ResultFileTypeIcon,
} from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import * as styles from './grouping.css.ts';

export interface SimilarResultItemProps {
  result: PageResult;
  query: string;
  onLaunch: (method: 'click' | 'enter') => void;
}

export function SimilarResultItem({ result, query, onLaunch }: SimilarResultItemProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a link without an address
    <div
      role="link"
      tabIndex={0}
      data-result-id={result.uuid}
      className={styles.row}
      onClick={() => onLaunch('click')}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' && event.key !== ' ') return;
        event.preventDefault();
        onLaunch('enter');
      }}
    >
      <ResultFileTypeIcon result={result} size={20} />
      <span className={styles.title}>
        <HighlightedTitle title={result.title} query={query} />
      </span>
      <span className={styles.time}>
        {isDesktopLocalFileResult(result)
          ? formatResultUpdated(result)
          : formatUpdatedAgo(getUpdateTime(result))}
      </span>
    </div>
  );
}
