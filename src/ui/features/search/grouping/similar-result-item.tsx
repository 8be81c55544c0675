import {
  formatResultUpdated,
  formatUpdatedAgo,
  getUpdateTime,
  HighlightedTitle,
  isDesktopLocalFileResult,
  moveBetweenResults,
  ResultFileTypeIcon,
} from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import * as styles from './grouping.css.ts';

export interface SimilarResultItemProps {
  result: PageResult;
  query: string;
  /** The file's folder, where that tells it from the others. */
  folder?: string | undefined;
  onLaunch: (method: 'click' | 'enter') => void;
}

export function SimilarResultItem({ result, query, folder, onLaunch }: SimilarResultItemProps) {
  const actions: Partial<Record<string, () => void>> = {
    Enter: () => onLaunch('enter'),
    ' ': () => onLaunch('enter'),
    ArrowUp: () => void moveBetweenResults(-1),
    ArrowDown: () => void moveBetweenResults(1),
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a link without an address
    <div
      role="link"
      tabIndex={0}
      data-result-id={result.uuid}
      className={styles.row}
      onClick={() => onLaunch('click')}
      onKeyDown={(event) => {
        const act = actions[event.key];
        if (!act) return;
        event.preventDefault();
        act();
      }}
    >
      <ResultFileTypeIcon result={result} size={20} />
      <span className={styles.title}>
        <HighlightedTitle title={result.title} query={query} />
      </span>
      {folder && <span className={styles.folder}>{folder}</span>}
      <span className={styles.time}>
        {isDesktopLocalFileResult(result)
          ? formatResultUpdated(result)
          : formatUpdatedAgo(getUpdateTime(result))}
      </span>
    </div>
  );
}
