import { TriangleAlert } from 'lucide-react';
import { memo, useContext, useMemo, useRef, useState } from 'react';
import type {
  AssistantMessage,
  ConversationMessage,
  UserMessage,
} from '#chat-model/conversation.ts';
import { type FlairEnvelope, splitAnswerText } from '#chat-model/flair.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Refresh } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { AnswerActions } from '../actions/answer-actions.tsx';
import { AnswerHandlersContext } from '../actions/answer-handlers.ts';
import { AnswerCard, AnswerCards } from '../cards/answer-cards.tsx';
import { type People, PeopleCard } from '../cards/people-card.tsx';
import { DocumentChips } from '../documents/document-chips.tsx';
import { SourceCards } from '../documents/source-cards.tsx';
import type { GlossaryTerm } from '../glossary/mark-terms.ts';
import { MarkdownResponse } from '../markdown/markdown-response.tsx';
import { ThoughtSummary } from '../progress/thought-summary.tsx';
import * as styles from './message-list.css.ts';

const Warning = createGlyph(TriangleAlert);

export interface ConversationMessageRowProps {
  message: ConversationMessage;
  /** Its cards, with what later messages have said of them. */
  cards?: readonly FlairEnvelope[] | undefined;
  /** What the user has attached to it. */
  attachments?: readonly SourceDocument[] | undefined;
  isLast: boolean;
  /** The user has asked the same before. */
  isRetry?: boolean;
}

/** One message. It is drawn anew only when it has changed. */
export const ConversationMessageRow = memo(function ConversationMessageRow({
  message,
  cards,
  attachments,
  isLast,
  isRetry = false,
}: ConversationMessageRowProps) {
  const { messageType, status } = message;
  if (messageType.case === 'userMessage') {
    return <Question value={messageType.value} attachments={attachments} isRetry={isRetry} />;
  }
  if (messageType.case !== 'assistantMessage') return null;
  if (status === 'error') return <Failure text={messageType.value.text} isLast={isLast} />;
  return <Answer message={message} cards={cards} answer={messageType.value} isLast={isLast} />;
});

interface QuestionProps extends Pick<ConversationMessageRowProps, 'attachments'> {
  value: UserMessage;
  isRetry: boolean;
}

function Question({ value, attachments = [], isRetry }: QuestionProps) {
  const { t } = useTranslation();
  return (
    <article className={styles.question} aria-label={t('message_author_aria_label_user')}>
      {isRetry && (
        <span className={styles.retrySign}>
          <UIIcon src={Refresh} width={12} height={12} />
          {t('retry')}
        </span>
      )}
      <DocumentChips documents={attachments} />
      {value.text &&
        // What was chosen on a card comes with its questions.
        (value.flairAction ? (
          <MarkdownResponse text={value.text} className={styles.questionText} />
        ) : (
          <QuestionText text={value.text} />
        ))}
    </article>
  );
}

/** More is folded: what was pasted into a question may fill screens. */
const longest = { letters: 1000, lines: 12 };

function QuestionText({ text }: { text: string }) {
  const { t } = useTranslation();
  const [isWhole, setIsWhole] = useState(false);
  const isLong = text.length > longest.letters || text.split('\n').length > longest.lines;
  return (
    <>
      <div className={styles.questionText} data-is-folded={isLong && !isWhole}>
        {text}
      </div>
      {isLong && (
        <Button
          variant="borderless"
          size="small"
          aria-expanded={isWhole}
          onClick={() => setIsWhole(!isWhole)}
        >
          {t(isWhole ? 'show_less_answer' : 'show_more_answer')}
        </Button>
      )}
    </>
  );
}

interface AnswerProps extends ConversationMessageRowProps {
  answer: AssistantMessage;
}

const noCards: readonly FlairEnvelope[] = [];

function Answer({ message, answer, cards = noCards, isLast }: AnswerProps) {
  const { t } = useTranslation();
  const { renderWork } = useContext(AnswerHandlersContext);
  const textRef = useRef<HTMLDivElement>(null);
  const isStreaming = message.status !== 'success';
  const terms = useMemo(() => findTerms(cards), [cards]);
  const { content, people } = message.jsonContent ?? {};
  // The text of an answer in JSON is the draft, which has a place of its own.
  const parts = splitAnswerText(typeof content === 'string' && content ? content : answer.text);
  const placed = new Set(parts.flatMap((part) => (part.type === 'card' ? part.envelopeId : [])));
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      {!isStreaming && <ThoughtSummary answer={answer} />}
      {/* Read aloud once it is whole, to those who can't see it grow. */}
      <div
        ref={textRef}
        className={styles.answerParts}
        aria-live={isLast ? 'polite' : undefined}
        aria-busy={isStreaming}
      >
        {parts.map((part, index) => {
          // Parts only follow each other while the answer grows.
          const key = String(index);
          if (part.type === 'card') {
            const card = cards.find(({ envelope_id: id }) => id === part.envelopeId);
            return card && <AnswerCard key={key} envelope={card} />;
          }
          return (
            <MarkdownResponse
              key={key}
              text={part.text}
              cited={answer.cited}
              terms={terms}
              isStreaming={isStreaming && index === parts.length - 1}
            />
          );
        })}
      </div>
      {isRecord(people) && <PeopleCard people={people as People} />}
      <AnswerCards envelopes={cards.filter(({ envelope_id: id = '' }) => !placed.has(id))} />
      {!isStreaming && (
        <>
          {renderWork?.(message)}
          <SourceCards documents={answer.cited} />
          {/* Who only asks for something to be done hasn't answered yet. */}
          {!answer.toolCalls?.length && (
            <AnswerActions message={message} answer={answer} textRef={textRef} isLast={isLast} />
          )}
        </>
      )}
    </article>
  );
}

function findTerms(cards: readonly FlairEnvelope[]): GlossaryTerm[] {
  return cards.flatMap(({ payload_or_empty: content }) => {
    const component = content?.['.tag'] === 'payload' ? content.component : undefined;
    if (component?.['.tag'] !== 'glossary_annotation') return [];
    return (component.terms ?? []).flatMap(({ term, definition }) =>
      term && definition ? { term, definition } : [],
    );
  });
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
