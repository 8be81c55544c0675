import { Fragment, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Document, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { MarkdownResponse, SuggestedQueryChips } from '#ui/features/answers/entry.ts';
import { nameOfSource } from '#ui/features/sources/entry.ts';
import type { ComposePostRequest } from '../completion/send-message.ts';
import { defaultVoiceId } from '../completion/send-message.ts';
import type { ComposeSessionView } from '../session/use-compose-session.ts';
import { ToneChips } from '../tones/tone-chips.tsx';
import { draftVersionsOf } from '../versions/draft-versions.ts';
import { VersionOfAnswer } from '../versions/version-of-answer.tsx';
import * as styles from './session-messages.css.ts';

interface SessionMessagesProps {
  session: ComposeSessionView;
  /** As long as nothing has been said. */
  beginning: ReactNode;
  /** Beside the messages. */
  isDraftShown: boolean;
  onSubmit: (request: ComposePostRequest) => void;
  onTryAgain: () => void;
  onChooseTone: (voiceId: string) => void;
  onOpenVersion: (answerId: string) => void;
}

/** What was said, on few lines: the draft has the room. */
export function SessionMessages({
  session,
  beginning,
  isDraftShown,
  onSubmit,
  onTryAgain,
  onChooseTone,
  onOpenVersion,
}: SessionMessagesProps) {
  const { t } = useTranslation();
  const { currentSession, isWaitingForResponse, progressString } = session;
  const { messagesHistory: messages } = currentSession;
  const scroller = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is new stands at the end
  useLayoutEffect(() => {
    scroller.current?.scrollTo({ top: scroller.current.scrollHeight });
  }, [messages.length, isWaitingForResponse]);

  const draft = findMarkdownDraft(currentSession.artifacts);
  const last = messages.at(-1);
  const suggestions = last?.role === 'assistant' ? (last.followUpSuggestions ?? []) : [];
  return (
    <div ref={scroller} className={styles.scroller}>
      <div className={styles.thread} role="log">
        {messages.length === 0 && !isWaitingForResponse && beginning}
        {messages.map((message, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: messages are only added
          <Fragment key={index}>
            <Row
              message={message}
              onTryAgain={message === last && !isWaitingForResponse ? onTryAgain : undefined}
            />
            {message.actionContext?.type === 'draft_generated' && (
              <VersionOfAnswer
                versions={draftVersionsOf(currentSession.id)}
                answerId={String(message.ts)}
                isDraftShown={isDraftShown}
                onOpen={onOpenVersion}
              />
            )}
          </Fragment>
        ))}
        {isWaitingForResponse ? (
          <ShimmerText>{progressString || t('compose_message_waiting_for_response')}</ShimmerText>
        ) : (
          <>
            {/* Stopped, or cut off by the end of the application. */}
            {last?.role === 'user' && (
              <Button variant="opacity" size="small" className={styles.again} onClick={onTryAgain}>
                {t('try_again')}
              </Button>
            )}
            <SuggestedQueryChips
              suggestedQueries={suggestions.map((text) => ({ text }))}
              onSubmit={({ text }) => onSubmit({ text, isFollowUpSuggestion: true })}
            />
            {draft?.markdownContent.trim() && (
              <ToneChips
                selectedId={draft.draftConfig.voiceID ?? defaultVoiceId}
                onSelect={onChooseTone}
              />
            )}
          </>
        )}
      </div>
    </div>
  );
}

interface RowProps {
  message: ChatMessage;
  /** For a failure, as long as nothing has come after it. */
  onTryAgain: (() => void) | undefined;
}

function Row({ message, onTryAgain }: RowProps) {
  const { t } = useTranslation();
  const { role, text, actionContext, referencingSources = [] } = message;
  const kind = actionContext?.type;
  if (role === 'user') {
    return (
      <article className={styles.question} aria-label={t('message_author_aria_label_user')}>
        {actionContext?.selectedText && (
          <blockquote className={styles.quote}>{actionContext.selectedText}</blockquote>
        )}
        {text && <div className={styles.questionText}>{text}</div>}
        {referencingSources.length > 0 && (
          <div className={styles.step}>{referencingSources.map(nameOfSource).join(', ')}</div>
        )}
      </article>
    );
  }
  if (kind === 'error') {
    return (
      <div className={styles.failure} role="alert">
        <UIIcon src={Warning} size="small" />
        <span className={styles.failureText}>{text}</span>
        {onTryAgain && (
          <Button variant="opacity" size="small" onClick={onTryAgain}>
            {t('try_again')}
          </Button>
        )}
      </div>
    );
  }
  if (kind === 'reading' || kind === 'vesk_search_analyze' || kind === 'vesk_search') {
    const searched = `${t('assistant_message_searched')} ${actionContext?.queries?.join(', ')}`;
    return (
      <p className={styles.step}>
        <UIIcon src={kind === 'reading' ? Document : Search} size="small" />
        {kind === 'vesk_search' ? searched : text}
      </p>
    );
  }
  if (!text) return null;
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      <MarkdownResponse text={text} />
    </article>
  );
}
