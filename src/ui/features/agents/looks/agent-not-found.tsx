import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import * as styles from '../agent-page.css.ts';

/** In place of a page whose agent is gone, or couldn't be loaded. */
export function AgentNotFound({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <div role="alert" className={styles.message}>
      <p>{t('apps_v3_agent_not_found')}</p>
      <Button variant="opacity" onClick={onRetry}>
        {t('retry')}
      </Button>{' '}
      <Button variant="borderless" onClick={() => void navigate('/agents')}>
        {t('apps_v3_back_to_apps')}
      </Button>
    </div>
  );
}
