import { TriangleAlert } from 'lucide-react';
import { useEffect } from 'react';
import { useRouteError } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { EmptyPage } from './empty-page.tsx';

/** In place of a page that failed; the navigation beside it still works. */
export function PageError() {
  const { t } = useTranslation();
  const error = useRouteError();
  useEffect(() => reportLogOnlyError(ensureErrorObject(error)), [error]);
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
