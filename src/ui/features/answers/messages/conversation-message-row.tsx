import { TriangleAlert } from 'lucide-react';
import { memo, useContext, useRef } from 'react';
import type {
  AssistantMessage,
  ConversationMessage,
  UserMessage,
} from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { AnswerActions } from '../actions/answer-actions.tsx';
import { AnswerHandlersContext } from '../actions/answer-handlers.ts';
import { DocumentChips } from '../documents/document-chips.tsx';
import { SourceCards } from '../documents/source-cards.tsx';
import { MarkdownResponse } from '../markdown/markdown-response.tsx';
import { ThoughtSummary } from '../progress/thought-summary.tsx';
import * as styles from './message-list.css.ts';

const Warning = createGlyph(TriangleAlert);

export interface ConversationMessageRowProps {
  message: ConversationMessage;
  isLast: boolean;
}

/** One message. It is drawn anew only when it has changed. */
export const ConversationMessageRow = memo(function ConversationMessageRow({
  message,
  isLast,
}: ConversationMessageRowProps) {
  const { messageType, status } = message;
  if (messageType.case === 'userMessage') return <Question value={messageType.value} />;
  if (messageType.case !== 'assistantMessage') return null;
  if (status === 'error') return <Failure text={messageType.value.text} isLast={isLast} />;
  return <Answer message={message} answer={messageType.value} isLast={isLast} />;
});

function Question({ value }: { value: UserMessage }) {
  const { t } = useTranslation();
  return (
    <article className={styles.question} aria-label={t('message_author_aria_label_user')}>
      <DocumentChips documents={value.attachments} />
      {value.text && <div className={styles.questionText}>{value.text}</div>}
    </article>
  );
}

interface AnswerProps extends ConversationMessageRowProps {
  answer: AssistantMessage;
}

function Answer({ message, answer, isLast }: AnswerProps) {
  const { t } = useTranslation();
  const textRef = useRef<HTMLDivElement>(null);
  const isStreaming = message.status !== 'success';
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      {!isStreaming && <ThoughtSummary answer={answer} />}
      <MarkdownResponse
        ref={textRef}
        text={answer.text}
        cited={answer.cited}
        isStreaming={isStreaming}
      />
      {!isStreaming && (
        <>
          <SourceCards documents={answer.cited} />
          <AnswerActions message={message} answer={answer} textRef={textRef} isLast={isLast} />
        </>
      )}
    </article>
  );
}

function Failure({ text, isLast }: { text: string; isLast: boolean }) {
  const { t } = useTranslation();
  const { retry } = useContext(AnswerHandlersContext);
  return (
    <div className={styles.failure} role="alert">
      <UIIcon src={Warning} size="small" className={styles.failureIcon} />
      <span className={styles.failureText}>{text}</span>
      {retry && isLast && (
        <Button variant="opacity" size="small" onClick={retry}>
          {t('retry')}
        </Button>
      )}
    </div>
  );
}
