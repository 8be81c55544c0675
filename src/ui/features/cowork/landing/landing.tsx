/*
 * Draws a plain landing page: a title and a prompt field, with no choice of folder, mode or model.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import type { PromptSubmission } from '../prompt/submission.ts';

export interface LandingProps {
  onSend: (submission: PromptSubmission, folder: string | undefined) => void;
}

/**
 * Sends each prompt in `default` mode with an undefined folder, whereas CoworkLandingView begins
 * in `plan` unless its link names a mode.
 */
export function Landing({ onSend }: LandingProps) {
  const { t } = useTranslation();
  return (
    <div>
      <h1>{t('cowork_landing_title')}</h1>
      <PromptField
        conversationId="cowork"
        label={t('cowork_message_input_placeholder')}
        sendLabel={t('cowork_send_message_label')}
        placeholder={t('cowork_message_input_placeholder')}
        rows={2}
        autoFocus
        isRunning={false}
        onSend={(prompt) => onSend({ prompt, mode: 'default' }, undefined)}
      />
    </div>
  );
}
