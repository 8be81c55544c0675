import { Fragment, type ReactNode } from 'react';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { getMessageSourceLists } from '#chat-model/message-sources.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Check, Search } from '#ui/design/icons/component-glyphs.ts';
import { Document } from '#ui/design/icons/glyphs.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { Answer } from './answer.tsx';
import { Failure, Unanswered } from './failure.tsx';
import * as styles from './messages.css.ts';
import { Question } from './question.tsx';
import { Step } from './step.tsx';

export interface PlainMessageListProps {
  messages: readonly ChatMessage[];
  /** Draws an answer: `MarkdownResponse` of the feature "answers". */
  renderText: (text: string) => ReactNode;
  /** The assistant is at work. */
  isWaiting: boolean;
  /** Says what the assistant is doing. */
  waitingText: string;
  /** Asks the last question again. */
  onRetry?: (() => void) | undefined;
  /** Below a message, such as the version of the draft that it has brought. */
  renderWork?: (message: ChatMessage) => ReactNode;
  nameOfSource?: (source: NonNullable<ChatMessage['referencingSources']>[number]) => string;
}

/** What was said about a draft or a template, on few lines: the work has the room. */
export function PlainMessageList({
  messages,
  isWaiting,
  waitingText,
  onRetry,
  renderWork,
  ...texts
}: PlainMessageListProps) {
  const last = messages.at(-1);
  return (
    <div className={styles.list} role="log">
      {messages.map((message, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: messages come and go only at the end
        <Fragment key={index}>
          <Row
            message={message}
            onRetry={message === last && !isWaiting ? onRetry : undefined}
            {...texts}
          />
          {renderWork?.(message)}
        </Fragment>
      ))}
      {isWaiting && <ShimmerText>{waitingText}</ShimmerText>}
      {!isWaiting && onRetry && last?.role === 'user' && <Unanswered onRetry={onRetry} />}
    </div>
  );
}

/** Answers that say what has been made. */
const outcomes: Partial<Record<string, PlainMessageKey>> = {
  template_generated: 'assist_template_created_message',
  template_updated: 'assist_template_updated_message',
  tone_generated: 'compose_tone_generated_message',
  tone_updated: 'compose_tone_updated_message',
};

function Row({
  message,
  renderText,
  nameOfSource = () => '',
  onRetry,
}: { message: ChatMessage } & Pick<
  PlainMessageListProps,
  'renderText' | 'nameOfSource' | 'onRetry'
>) {
  const { t } = useTranslation();
  const { role, text, actionContext } = message;
  if (role === 'user') {
    const { citations, context, scope } = getMessageSourceLists(message);
    const names = [...citations, ...context, ...scope].map(nameOfSource).filter(Boolean);
    return (
      <Question
        text={text}
        quote={actionContext?.selectedText}
        footer={names.length > 0 && <div className={styles.step}>{names.join(', ')}</div>}
      />
    );
  }
  switch (actionContext?.type) {
    case 'error':
      return <Failure text={text} onRetry={onRetry} />;
    case 'reading':
      return <Step icon={Document}>{text}</Step>;
    case 'vesk_search_analyze':
      return <Step icon={Search}>{text}</Step>;
    case 'vesk_search':
      return (
        <Step icon={Search}>
          {`${t('assistant_message_searched')} ${actionContext.queries?.join(', ') ?? ''}`}
        </Step>
      );
  }
  const outcome = outcomes[actionContext?.type ?? ''];
  if (!text && !outcome) return null;
  return (
    <Answer>
      {text && renderText(text)}
      {outcome && (
        <Step icon={Check} isGood>
          {t(outcome)}
        </Step>
      )}
    </Answer>
  );
}
