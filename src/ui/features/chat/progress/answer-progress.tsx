import type { Conversation } from '#chat-model/conversation.ts';
import { progressStepLabel } from '#chat-model/progress.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';

/** What the assistant does now. */
export function AnswerProgress({ conversation }: { conversation: Conversation }) {
  const { t } = useTranslation();
  const last = conversation.messages.at(-1);
  const hasAnswerText =
    last?.messageType.case === 'assistantMessage' && last.messageType.value.text !== '';
  // Until the assistant has answered, the steps are those of the answer before.
  const update = last?.status === 'pending' ? undefined : conversation.progressUpdates?.at(-1);
  const label = update
    ? progressStepLabel(update, { hasAnswerText })
    : t('conversation_step_label_analyzing');
  return label ? <ShimmerText role="status">{label}</ShimmerText> : null;
}
