import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';

/** At the end of a meeting's row, which does the same. */
export function JoinButton() {
  const { t } = useTranslation();
  return (
    <span inert>
      <Button variant="opacity" size="small">
        {t('join_meeting_short')}
      </Button>
    </span>
  );
}
