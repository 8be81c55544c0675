/*
 * Chooses the card's layout by the width of the window and gives its title chips for the filters
 * that the assistant found in the query. useSerpAnswers does the asking and returns a function
 * that draws the card; a click on a chip goes back to the page through onFilter.
 */
import type { Ref } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getFilterName } from '#typeahead/search-filters/filter-texts.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { breakpoints } from '#ui/design/tokens/responsive-value.ts';
import type { AnswerChatIds } from '../actions/use-result-row-logging.ts';
import * as styles from './answers.css.ts';
import { useSerpAnswers } from './use-serp-answers.tsx';

export interface SerpAnswersProps {
  query: string;
  chatRef: Ref<AnswerChatIds | null>;
  /** Searches for the same words, narrowed by the filter. */
  onFilter: (filter: SearchFilter) => void;
}

/** The assistant's answer above the results, and what it would narrow them to. */
export function SerpAnswers({ query, chatRef, onFilter }: SerpAnswersProps) {
  const { t } = useTranslation();
  // One pixel less, because max-width includes its bound: if small were 600, a window of 599 would
  // be narrow and one of 600 wide.
  const isNarrow = useMediaQuery(`(max-width: ${breakpoints.small - 1}px)`);
  const { isConversationAssistantEnabled, multiAnswerCardRenderer, orchestratorFilters } =
    useSerpAnswers({ query, chatRef });
  // Still true while the conversation is being looked up, so the card can show that it is loading.
  if (!isConversationAssistantEnabled) return null;
  // A filter without a name would give an empty chip.
  const named = orchestratorFilters.filter((filter) => getFilterName(filter));
  return multiAnswerCardRenderer(
    isNarrow ? 'narrow' : 'wide',
    named.length > 0 && (
      <span className={styles.filters}>
        {t('filter_by')}
        {named.map((filter) => (
          <Chip key={`${filter.type} ${filter.id}`} size="small" onClick={() => onFilter(filter)}>
            <Chip.Content>{getFilterName(filter)}</Chip.Content>
          </Chip>
        ))}
      </span>
    ),
  );
}
