import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '../announce/use-announced.ts';

/** Milliseconds without a key. */
const pauseMs = 500;

/**
 * Has screen readers say how much was found, which only shows while the keyboard is in the field.
 *
 * @param count undefined while it is looked up.
 */
export function useFoundAnnounced(query: string, count: number | undefined): void {
  const { t } = useTranslation();
  const outcome = count ? t('num_items', { count }) : t('no_results');
  const isFound = query.trim() !== '' && count !== undefined;
  useAnnounced(isFound ? outcome : undefined, { settledMs: pauseMs });
}
