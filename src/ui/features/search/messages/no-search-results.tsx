import { SearchX } from 'lucide-react';
import { useEffect, useEffectEvent } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { SearchMessagePanel } from './message-panel.tsx';

const Nothing = createGlyph(SearchX);

export interface NoSearchResultsProps {
  activeFilters: readonly SearchFilter[];
  resetAllFilters: () => void;
  /** Once, when it is first shown. */
  onNoResultsShown?: (() => void) | undefined;
}

/** Filters are the likeliest reason, so they can be cleared at once. */
export function NoSearchResults({
  activeFilters,
  resetAllFilters,
  onNoResultsShown,
}: NoSearchResultsProps) {
  const { t } = useTranslation();
  const isFiltered = activeFilters.length > 0;
  const report = useEffectEvent(() => onNoResultsShown?.());
  useEffect(() => report(), []);
  return (
    <SearchMessagePanel
      icon={Nothing}
      title={t('no_search_results_title')}
      subtitle={t(
        isFiltered ? 'no_search_results_with_filters_subtitle' : 'no_search_results_subtitle',
      )}
      actionText={isFiltered ? t('clear_all_filters') : undefined}
      onActionClick={resetAllFilters}
    />
  );
}
