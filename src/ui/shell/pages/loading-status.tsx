import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';

/** While a page loads, which takes a moment only: screen readers learn of it, and nothing flashes up. */
export function LoadingStatus() {
  const { t } = useTranslation();
  return (
    <div role="status" aria-live="polite" className={visuallyHidden}>
      {t('loading')}
    </div>
  );
}
