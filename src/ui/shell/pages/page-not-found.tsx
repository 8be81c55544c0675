/*
 * Tells the user that nothing is at this address and leads home through the router, so the
 * document stays loaded and only the route changes.
 */
import { FileQuestionMark } from 'lucide-react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { EmptyPage } from './empty-page.tsx';

export function PageNotFound() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <EmptyPage icon={FileQuestionMark} titleKey="not_found_page_title" messageKey="page_not_found">
      <Button variant="outline" onClick={() => navigate('/')}>
        {t('back_to_home')}
      </Button>
    </EmptyPage>
  );
}
