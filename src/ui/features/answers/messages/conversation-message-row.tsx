/*
 * Draws one message of a conversation as a question, a failure or an answer, chosen by the case of
 * its type and then by its status. An answer's text is picked from its JSON or its plain text and
 * split into stretches of words and cards that stand among them. Cards that the text doesn't place
 * follow beneath it, and sources and actions wait until the status is "success". Handlers and the
 * awaited sign come through contexts, which the message list provides.
 */
import { memo, useContext, useMemo, useRef } from 'react';
import type {
  AssistantMessage,
  ConversationMessage,
  UserMessage,
} from '#chat-model/conversation.ts';
import { type FlairEnvelope, splitAnswerText } from '#chat-model/flair.ts';
import { readOrchestratorResponse } from '#chat-model/orchestrator-response.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { Refresh } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Answer } from '#ui/thread/messages/answer.tsx';
import { Failure } from '#ui/thread/messages/failure.tsx';
import { Question } from '#ui/thread/messages/question.tsx';
import { useSpokenWhenWhole } from '#ui/thread/messages/use-spoken-when-whole.ts';
import { AnswerActions } from '../actions/answer-actions.tsx';
import { AnswerHandlersContext, IsAwaitedContext } from '../actions/answer-handlers.ts';
import { CopyAction } from '../actions/copy-action.tsx';
import { copySelection } from '../actions/copy-selection.ts';
import { AnswerCard, AnswerCards } from '../cards/answer-cards.tsx';
import { type People, PeopleCard } from '../cards/people-card.tsx';
import { SearchResultsCard } from '../cards/search-results-card.tsx';
import { DocumentChips } from '../documents/document-chips.tsx';
import { SourceCards } from '../documents/source-cards.tsx';
import type { GlossaryTerm } from '../glossary/mark-terms.ts';
import { MarkdownResponse } from '../markdown/markdown-response.tsx';
import { ThoughtSummary } from '../progress/thought-summary.tsx';
import * as styles from './message-list.css.ts';

export interface ConversationMessageRowProps {
  /**
   * A change has to come as a new object: the row is memoized and compares its props by identity.
   */
  message: ConversationMessage;
  /** The cards of the message, with what later messages have said of them. */
  cards?: readonly FlairEnvelope[] | undefined;
  /** What the user has attached to the message. */
  attachments?: readonly SourceDocument[] | undefined;
  /**
   * The last message that is shown, not the last of the conversation. Only there can a failure be
   * retried.
   */
  isLast: boolean;
  /** The user has asked the same before. */
  isRetry?: boolean;
  /** Whether a question is drawn as markdown. Answers always are. */
  isMarkdown?: boolean;
}

/** One message. It is drawn anew only when it has changed. */
export const ConversationMessageRow = memo(function ConversationMessageRow({
  message,
  cards,
  attachments,
  isLast,
  isRetry = false,
  isMarkdown = false,
}: ConversationMessageRowProps) {
  const { messageType, status } = message;
  if (messageType.case === 'userMessage') {
    return (
      <UserQuestion
        value={messageType.value}
        attachments={attachments}
        isRetry={isRetry}
        isMarkdown={isMarkdown}
      />
    );
  }
  // Messages of other kinds draw nothing.
  if (messageType.case !== 'assistantMessage') return null;
  // An agent that has no greeting: the page itself has said nothing.
  const isGreeting = message.id === '' && !message.jsonContent && !cards?.length;
  // All of it must be missing: id, JSON, cards and text. With a single card the row is still
  // drawn.
  if (isGreeting && !messageType.value.text) return null;
  // Stands before the answer, so a failed message shows its text as a failure and none of its
  // cards, sources or actions.
  if (status === 'error') return <FailedAnswer text={messageType.value.text} isLast={isLast} />;
  return (
    <AssistantAnswer message={message} cards={cards} answer={messageType.value} isLast={isLast} />
  );
});

interface UserQuestionProps extends Pick<ConversationMessageRowProps, 'attachments'> {
  value: UserMessage;
  isRetry: boolean;
  isMarkdown: boolean;
}

function UserQuestion({ value, attachments = [], isRetry, isMarkdown }: UserQuestionProps) {
  const { t } = useTranslation();
  const { text, flairAction } = value;
  return (
    // What was chosen on a card comes with its questions.
    <Question
      text={(flairAction || isMarkdown) && text ? <MarkdownResponse text={text} /> : text}
      footer={
        text && (
          <div className={styles.questionActions}>
            <CopyAction
              label={t('copy')}
              doneLabel={t('copied_to_clipboard')}
              copy={() => getp('platform-actions').copyToClipboard(text)}
            />
          </div>
        )
      }
    >
      {isRetry && (
        <span className={styles.retrySign}>
          <UIIcon src={Refresh} width={12} height={12} />
          {t('retry')}
        </span>
      )}
      <DocumentChips documents={attachments} />
    </Question>
  );
}

/**
 * The answer is the value of the message's type, already narrowed by the row, so that the case
 * needn't be checked again.
 */
interface AnswerProps extends ConversationMessageRowProps {
  answer: AssistantMessage;
}

/**
 * One shared list, because a new empty one on each drawing would make the terms below be collected
 * anew.
 */
const noCards: readonly FlairEnvelope[] = [];

function AssistantAnswer({ message, answer, cards = noCards, isLast }: AnswerProps) {
  const { renderWork } = useContext(AnswerHandlersContext);
  const textRef = useRef<HTMLDivElement>(null);
  // Whatever isn't "success" counts as growing. Errors never get here, as the row has sorted them
  // out.
  const isStreaming = message.status !== 'success';
  // A ref, not a value: the list changes it after the effects of its messages, and that draws
  // nothing anew.
  const awaited = useContext(IsAwaitedContext);
  useSpokenWhenWhole(textRef, isStreaming, isLast ? awaited : undefined);
  // Keeps the same list while the cards are the same. A new one would rebuild the markdown plugins
  // and draw finished blocks again with each word that comes.
  const terms = useMemo(() => findTerms(cards), [cards]);
  const { content, people } = message.jsonContent ?? {};
  // The text of an answer in JSON is the draft, which has a place of its own.
  const search = readOrchestratorResponse(message.jsonContent);
  // An empty text counts as none, hence "||". If content is a string, even an empty one, the
  // search text is passed over: content "" with answer text "Hi" gives "Hi".
  const text = (typeof content === 'string' ? content : search?.text) || answer.text;
  const parts = splitAnswerText(text);
  // The ids of cards that the text places itself. They are left out of the cards beneath, which
  // would otherwise show them twice.
  const placed = new Set(parts.flatMap((part) => (part.type === 'card' ? part.envelopeId : [])));
  return (
    <Answer>
      {/* From the first words on: it would push them down if it came with the last. */}
      {(!isStreaming || text !== '') && <ThoughtSummary answer={answer} />}
      <div
        ref={textRef}
        className={styles.answerParts}
        aria-busy={isStreaming}
        onCopy={copySelection}
      >
        {parts.map((part, index) => {
          // Parts only follow each other while the answer grows.
          const key = String(index);
          if (part.type === 'card') {
            // The text may name a card that isn't among the cards. Then nothing is drawn at its
            // place, and the other parts keep their keys.
            const card = cards.find(({ envelope_id: id }) => id === part.envelopeId);
            return card && <AnswerCard key={key} envelope={card} />;
          }
          // Only the last part can still grow. Of text, card and text, the third alone is
          // streaming, while the first is already drawn as finished. If a card comes last, no text
          // is.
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
      {search && <SearchResultsCard results={search.results} />}
      {isRecord(people) && <PeopleCard people={people as People} />}
      <AnswerCards envelopes={cards.filter(({ envelope_id: id = '' }) => !placed.has(id))} />
      {!isStreaming && (
        <>
          {renderWork?.(message)}
          <SourceCards documents={answer.cited} />
          {/* Who only asks for something to be done hasn't answered yet. */}
          {!answer.toolCalls?.length && (
            <AnswerActions
              message={message}
              answer={{ ...answer, text }}
              cards={cards}
              textRef={textRef}
              isLast={isLast}
            />
          )}
        </>
      )}
    </Answer>
  );
}

/**
 * Gathers terms from glossary cards in the order of the cards; other cards add nothing. An entry
 * that lacks its term or its definition is dropped, and a term that occurs twice is kept twice.
 */
function findTerms(cards: readonly FlairEnvelope[]): GlossaryTerm[] {
  return cards.flatMap(({ payload_or_empty: content }) => {
    // The component can be read only where the tag says that there is a payload. An empty envelope
    // gives undefined and so no terms.
    const component = content?.['.tag'] === 'payload' ? content.component : undefined;
    if (component?.['.tag'] !== 'glossary_annotation') return [];
    return (component.terms ?? []).flatMap(({ term, definition }) =>
      term && definition ? { term, definition } : [],
    );
  });
}

function FailedAnswer({ text, isLast }: { text: string; isLast: boolean }) {
  const { retry } = useContext(AnswerHandlersContext);
  // An earlier failure gets no retry, and neither does the last one if the handlers have none.
  return <Failure text={text} onRetry={isLast ? retry : undefined} />;
}
