import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import * as styles from '../agent-page.css.ts';
import { isRefused } from '../model/is-refused.ts';

export interface AgentNotFoundProps {
  /** Why there is no agent to show. A cloud that doesn't work says nothing about the agent. */
  errors: readonly unknown[];
  onRetry: () => void;
}

/** In place of a page whose agent is gone, or couldn't be loaded. */
export function AgentNotFound({ errors, onRetry }: AgentNotFoundProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const hasFailed = errors.some((error) => error && !isRefused(error));
  return (
    <div role="alert" className={styles.message}>
      <p>{t(hasFailed ? 'apps_v3_agent_load_error' : 'apps_v3_agent_not_found')}</p>
      <Button variant="opacity" onClick={onRetry}>
        {t('retry')}
      </Button>{' '}
      <Button variant="borderless" onClick={() => void navigate('/agents')}>
        {t('apps_v3_back_to_apps')}
      </Button>
    </div>
  );
}
