import { TriangleAlert } from 'lucide-react';
import { memo } from 'react';
import type {
  AssistantMessage,
  ConversationMessage,
  UserMessage,
} from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { SourceCards } from '../documents/source-cards.tsx';
import { MarkdownResponse } from '../markdown/markdown-response.tsx';
import * as styles from './message-list.css.ts';

const Warning = createGlyph(TriangleAlert);

export interface ConversationMessageRowProps {
  message: ConversationMessage;
  /** Asks the last question again. Absent where that can't be done. */
  onRetry?: (() => void) | undefined;
}

/** One message. It is drawn anew only when it has changed. */
export const ConversationMessageRow = memo(function ConversationMessageRow({
  message,
  onRetry,
}: ConversationMessageRowProps) {
  const { messageType, status } = message;
  if (messageType.case === 'userMessage') return <Question value={messageType.value} />;
  if (messageType.case !== 'assistantMessage') return null;
  if (status === 'error') return <Failure text={messageType.value.text} onRetry={onRetry} />;
  return <Answer value={messageType.value} isStreaming={status === 'streaming'} />;
});

function Question({ value }: { value: UserMessage }) {
  const { t } = useTranslation();
  return (
    <article className={styles.question} aria-label={t('message_author_aria_label_user')}>
      {value.text && <div className={styles.questionText}>{value.text}</div>}
    </article>
  );
}

function Answer({ value, isStreaming }: { value: AssistantMessage; isStreaming: boolean }) {
  const { t } = useTranslation();
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      <MarkdownResponse text={value.text} cited={value.cited} isStreaming={isStreaming} />
      {!isStreaming && <SourceCards documents={value.cited} />}
    </article>
  );
}

function Failure({ text, onRetry }: { text: string; onRetry: (() => void) | undefined }) {
  const { t } = useTranslation();
  return (
    <div className={styles.failure} role="alert">
      <UIIcon src={Warning} size="small" className={styles.failureIcon} />
      <span className={styles.failureText}>{text}</span>
      {onRetry && (
        <Button variant="opacity" size="small" onClick={onRetry}>
          {t('retry')}
        </Button>
      )}
    </div>
  );
}
