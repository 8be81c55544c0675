import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { SuggestionChips } from '../landing/suggestion-chips.tsx';
import type { PromptSubmission } from '../prompt/submission.ts';
import * as styles from './session-chat.css.ts';

export interface EmptySessionProps {
  session: CoworkSession;
  onSend: (submission: PromptSubmission) => unknown;
}

/** A session in which nothing was said, such as one whose first prompt didn't arrive. */
export function EmptySession({ session, onSend }: EmptySessionProps) {
  const { t } = useTranslation();
  if (session.isTemporaryRoot) {
    return <div className={styles.empty}>{t('cowork_temp_folder_message')}</div>;
  }
  return (
    <div className={styles.empty}>
      {t('cowork_start_conversation')}
      <SuggestionChips
        folder={session.rootDirectory}
        onChoose={(prompt) => void onSend({ prompt, mode: 'plan' })}
      />
    </div>
  );
}
