/*
 * Draws one result as a single small line that can be opened by pointer or keyboard. It keeps no
 * state: clicks and keys are turned into calls of the handlers it is given, each with this result.
 * The row carries the result's uuid in data-result-id.
 */
import {
  formatResultUpdated,
  formatUpdatedAgo,
  getUpdateTime,
  HighlightedTitle,
  handleResultKeys,
  isDesktopLocalFileResult,
  ResultFileTypeIcon,
} from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import type { ResultHandlers } from '../list/result-handlers.ts';
import * as styles from './grouping.css.ts';

export interface SimilarResultItemProps {
  result: PageResult;
  query: string;
  /** The file's folder, where that tells it from the others. */
  folder?: string | undefined;
  handlers: ResultHandlers;
}

export function SimilarResultItem({ result, query, folder, handlers }: SimilarResultItemProps) {
  const { onLaunch, onCopy, onAddToStack } = handlers;
  // Launches by keyboard are passed on as 'enter', also those by the space bar, while the pointer
  // passes 'click'.
  const launch = () => onLaunch(result, 'enter');
  return (
    // biome-ignore lint/a11y/useSemanticElements: a link without an address
    <div
      role="link"
      tabIndex={0}
      data-result-id={result.uuid}
      className={styles.row}
      onClick={() => onLaunch(result, 'click')}
      onKeyDown={(event) => {
        if (event.key === ' ') {
          // The space bar would otherwise scroll the page, as a div has no key behaviour of its
          // own.
          event.preventDefault();
          launch();
        }
        // Copying and stacking are optional: without a handler the entry is undefined instead of a
        // function that does nothing.
        handleResultKeys(event, {
          launch,
          copy: onCopy && (() => onCopy(result)),
          addToStack: onAddToStack && (() => onAddToStack(result)),
        });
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
