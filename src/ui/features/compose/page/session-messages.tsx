/*
 * Renders the history of a session and, below it, what can be done next. An empty session shows
 * `beginning` until a request is under way. While an answer is awaited, the progress text stands
 * in the list, and suggestions and tones are held back until it is over. It keeps no state:
 * choices go to the parent through callbacks.
 */
import type { ReactNode } from 'react';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { MarkdownResponse, SuggestedQueryChips } from '#ui/features/answers/entry.ts';
import { nameOfSource } from '#ui/features/sources/entry.ts';
import { PlainMessageList } from '#ui/thread/messages/plain-message-list.tsx';
import { type ComposePostRequest, defaultVoiceId } from '../completion/send-message.ts';
import type { ComposeSessionView } from '../session/use-compose-session.ts';
import { ToneChips } from '../tones/tone-chips.tsx';
import { draftVersionsOf } from '../versions/draft-versions.ts';
import { VersionOfAnswer } from '../versions/version-of-answer.tsx';

interface SessionMessagesProps {
  session: ComposeSessionView;
  /** Stands in place of the messages as long as there are none. */
  beginning: ReactNode;
  /** The draft stands beside the messages. */
  isDraftShown: boolean;
  onSubmit: (request: ComposePostRequest) => void;
  onRetry: () => void;
  onChooseTone: (voiceId: string) => void;
  onOpenVersion: (answerId: string) => void;
}

/** What was said about a draft, and what the user can do next. */
export function SessionMessages({
  session,
  beginning,
  isDraftShown,
  onSubmit,
  onRetry,
  onChooseTone,
  onOpenVersion,
}: SessionMessagesProps) {
  const { t } = useTranslation();
  const { currentSession, isWaitingForResponse, progressString } = session;
  const { messagesHistory: messages } = currentSession;
  const draft = findMarkdownDraft(currentSession.artifacts);
  const last = messages.at(-1);
  // Only the last message counts, and only if it is the assistant's. After a question that got no
  // answer the list is empty, so older suggestions do not return.
  const suggestions = last?.role === 'assistant' ? (last.followUpSuggestions ?? []) : [];
  // The order is that of the screen. An empty `progressString` also falls back to the general
  // waiting text, because `||` is used. Answers marked as having generated a draft get a link to
  // their version, found by the message's `ts` as a string; that same string is what
  // `onOpenVersion` receives. Tones need a draft with more than blanks, and without a chosen voice
  // the default one is shown as selected.
  return (
    <>
      {messages.length === 0 && !isWaitingForResponse && beginning}
      <PlainMessageList
        messages={messages}
        renderText={(text) => <MarkdownResponse text={text} />}
        nameOfSource={nameOfSource}
        isWaiting={isWaitingForResponse}
        waitingText={progressString || t('compose_message_waiting_for_response')}
        onRetry={onRetry}
        renderWork={({ actionContext, ts }) =>
          actionContext?.type === 'draft_generated' && (
            <VersionOfAnswer
              versions={draftVersionsOf(currentSession.id)}
              answerId={String(ts)}
              isDraftShown={isDraftShown}
              onOpen={onOpenVersion}
            />
          )
        }
      />
      {!isWaitingForResponse && (
        <>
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
    </>
  );
}
