import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';

/** At the end of a meeting's row. The whole row does the same. */
export function JoinButton() {
  const { t } = useTranslation();
  return (
    <Button variant="opacity" size="small" tabIndex={-1}>
      {t('join_meeting_short')}
    </Button>
  );
}
