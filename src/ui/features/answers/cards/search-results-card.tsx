/*
 * Turns loosely typed results into selectable rows, five at first, with a button for the rest.
 * Entries without a string uuid and title drop out before anything is counted, and with none left
 * the card draws nothing. The button goes away once it has been used, because nothing is hidden
 * then.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { showRest } from '#ui/design/element/show-rest.ts';
import { SearchResultRow } from '#ui/features/results/entry.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { openSourceDocument } from '../documents/open-document.ts';
import { SelectableResult } from '../selection/selectable-result.tsx';
import * as styles from './cards.css.ts';
import { resultList, toShownResults } from './shown-results.ts';

const firstCount = 5;

/** What the assistant has found, as the search shows it. */
export function SearchResultsCard({ results }: { results: readonly unknown[] }) {
  const { t } = useTranslation();
  // Converted again when the array itself is another one, even if it holds the same results.
  const shown = useMemo(() => toShownResults(results), [results]);
  const [showsAll, setShowsAll] = useState(false);
  // Stands after the hooks, which React needs in the same order on each render.
  if (shown.length === 0) return null;
  // With 8 rows 3 are hidden and the slice ends at 5. With 4 rows the difference of -1 is raised
  // to 0, so the slice takes all 4 and no button shows.
  const hiddenCount = showsAll ? 0 : Math.max(0, shown.length - firstCount);
  return (
    <div className={joinClasses(styles.list, resultList)}>
      {shown.slice(0, shown.length - hiddenCount).map((result) => (
        <SelectableResult key={result.uuid} result={result}>
          <SearchResultRow
            result={result}
            query=""
            actionSurfaceComponent="chat_serp"
            onLaunch={() => void openSourceDocument(result)}
            onCopyResult={({ url }) => url && void copyText(url)}
          />
        </SelectableResult>
      ))}
      {hiddenCount > 0 && (
        <Button
          variant="borderless"
          size="small"
          className={styles.more}
          onClick={({ currentTarget }) => showRest(currentTarget, () => setShowsAll(true))}
        >
          {t('see_more_chat_results_count', { count: hiddenCount })}
        </Button>
      )}
    </div>
  );
}
