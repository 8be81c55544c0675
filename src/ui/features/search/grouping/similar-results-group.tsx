/*
 * Shows the primary result of a group as a full row and the similar ones as small rows below it,
 * each of them selectable. A long list starts shortened, and a button switches between the first
 * few and all of them. The first view of the group and each press of that button are reported as
 * events of one experiment. Whether the list is expanded is the only state held here.
 */
import { useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFirstView } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import { PageResultRow, type PageResultRowProps } from '../list/page-result-row.tsx';
import { experimentEvent } from '../search-page-events.ts';
import { SelectableResult } from '../selection/selectable-result.tsx';
import type { SimilarResults } from './group-similar-results.ts';
import * as styles from './grouping.css.ts';
import { SimilarResultItem } from './similar-result-item.tsx';

/**
 * The result is left out of the row's props because it comes from group.primary; the remaining
 * props are handed to that row unchanged.
 */
export interface SimilarResultsGroupProps extends Omit<PageResultRowProps, 'result'> {
  group: SimilarResults;
}

/** Shown before the user asks for more. */
const firstCount = 4;

/** A document as every other, with its older versions and copies in small below it. */
export function SimilarResultsGroup({ group, ...rowProps }: SimilarResultsGroupProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const ref = useRef<HTMLDivElement>(null);
  // Of six similar results four show at first, and the button brings the other two. With four or
  // fewer there is no button, while the heading counts all of them in either state.
  const [isExpanded, setIsExpanded] = useState(false);
  const { primary, similar } = group;
  const { activeFilters } = rowProps;
  const report = (veskExperimentAction: string) =>
    reportQepEvent(experimentEvent({ veskExperimentId: 1, veskExperimentAction }));
  // The ref sits on the element around the whole group, so the impression stands for the group and
  // not for single rows.
  useFirstView(ref, () => report('impression'));

  return (
    <div ref={ref}>
      <SelectableResult place="margin" result={primary} activeFilters={activeFilters}>
        <PageResultRow {...rowProps} result={primary} hasSimilarResults />
      </SelectableResult>
      <div className={styles.similar}>
        <div className={styles.name}>{t('similar_files_count', { count: similar.length })}</div>
        {(isExpanded ? similar : similar.slice(0, firstCount)).map((result) => (
          <SelectableResult
            key={result.uuid}
            place="outerMargin"
            result={result}
            activeFilters={activeFilters}
          >
            <SimilarResultItem
              result={result}
              query={rowProps.query}
              folder={differingFolder(result, primary)}
              handlers={rowProps.handlers}
            />
          </SelectableResult>
        ))}
        {similar.length > firstCount && (
          <Button
            variant="borderless"
            size="small"
            aria-expanded={isExpanded}
            className={styles.more}
            onClick={() => {
              setIsExpanded(!isExpanded);
              // isExpanded still has the value from before the press, as setting state doesn't
              // change it within this render. So true means that the list is being collapsed.
              report(isExpanded ? 'collapse' : 'expand');
            }}
          >
            <UIIcon src={ChevronDown} size="small" className={styles.sign} />
            {t('see_more_similar_files')}
          </Button>
        )}
      </div>
    </div>
  );
}

/**
 * Gives a folder's name only where it differs from the primary's. With the primary in "Contracts",
 * a copy in "Archive" shows "Archive" and one in "Contracts" shows nothing. Names are compared,
 * not paths, and a result without a parent has no folder to show.
 */
function differingFolder({ parent }: PageResult, primary: PageResult): string | undefined {
  const folder = parent?.displayName;
  return folder === primary.parent?.displayName ? undefined : folder;
}
