import { CloudOff } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { SearchResultSource } from '#services/search/contract.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { type PageResult, sourceOf } from '../driver/page-result.ts';
import { SearchMessagePanel } from './message-panel.tsx';

const Offline = createGlyph(CloudOff);

const localSources: readonly SearchResultSource[] = ['local_cache', 'wharl'];

export interface SearchFailureProps {
  error: Error;
  /** What was found all the same. */
  results: readonly PageResult[];
  onRetry: () => void;
}

/** Says above the results that some may be missing, or in their place why there are none. */
export function SearchFailure({ error, results, onRetry }: SearchFailureProps) {
  const { t } = useTranslation();
  // An answer has one. Its class doesn't come through all the processes on the way.
  const isRefused = 'status' in error;
  const isAllLocal = results.every((result) => localSources.includes(sourceOf(result)));
  const [unreachable, refused] =
    results.length > 0 && isAllLocal
      ? (['search_local_results_only', 'search_local_results_only_failed'] as const)
      : (['search_unreachable_subtitle', 'search_failed_subtitle'] as const);
  return (
    <SearchMessagePanel
      icon={Offline}
      isAboveResults={results.length > 0}
      title={t(isRefused ? 'search_failed_title' : 'search_timed_out')}
      subtitle={t(isRefused ? refused : unreachable)}
      actionText={t('retry_search')}
      onActionClick={onRetry}
    />
  );
}
