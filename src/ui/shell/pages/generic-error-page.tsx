/*
 * Shows a warning with a button that reloads the whole document, not just the route, so whatever
 * was held only in memory is built anew.
 */
import { TriangleAlert } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { EmptyPage } from './empty-page.tsx';

/** In place of what can't be drawn. */
export function GenericErrorPage() {
  const { t } = useTranslation();
  return (
    <EmptyPage
      icon={TriangleAlert}
      titleKey="something_went_wrong"
      messageKey="something_went_wrong_description"
    >
      <Button variant="outline" onClick={() => location.reload()}>
        {t('reload_page_button')}
      </Button>
    </EmptyPage>
  );
}
