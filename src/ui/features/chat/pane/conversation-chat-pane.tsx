import { useAtomValue } from 'jotai';
import { lazy, Suspense, useEffect, useMemo, useRef } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { untilLastQuestion } from '#chat-model/last-turn.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowDown } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  type AnswerHandlers,
  AnswerSelectionContext,
  ConversationMessageList,
  SuggestedQueryChips,
} from '#ui/features/answers/entry.ts';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { AgentOfChat } from '../agents/agent-of-chat.tsx';
import { answerEnds, paneNeighbours } from '../assistant/chat-parts.ts';
import { messageOnItsWayAtom } from '../assistant/chat-state.ts';
import { hasNewQuestion } from '../assistant/known-questions.ts';
import {
  useSeededOnboardingStreaming,
  useSimulatedStreaming,
} from '../assistant/seeded-onboarding.ts';
import { useChat } from '../assistant/use-chat.ts';
import { useRetryMessage } from '../assistant/use-retry-message.ts';
import { useSettledChat } from '../assistant/use-settled-chat.ts';
import type { Chat, ChatPaneProps } from '../chat-part.ts';
import { useConversation } from '../client/conversation-state.ts';
import { useComparison } from '../compare/use-comparison.ts';
import { AppSuggestions } from '../composer/app-suggestions.tsx';
import { ChatComposer, type ChatComposerHandle } from '../composer/chat-composer.tsx';
import { useFileDrop } from '../composer/use-file-drop.tsx';
import { ChatGreeting, ChatStarters, FileOpStarters } from '../empty/empty-chat.tsx';
import type { SharedChat } from '../entry/open-shared-chat.ts';
import { useEndOfTemporaryChat } from '../entry/use-chat-end.ts';
import { ChatInvitation } from '../invitations/chat-invitation.tsx';
import { useConversationProgress } from '../progress/use-conversation-progress.tsx';
import { useAnswerSelection } from '../selection/selected-answer-results.ts';
import { SelectedSourcesBar } from '../selection/selected-sources-bar.tsx';
import { SharedLinkHeader } from '../sharing/shared-link-header.tsx';
import { useSharing } from '../sharing/use-sharing.tsx';
import { ToolCallsCard } from '../tools/tool-calls-card.tsx';
import { useStableCallback } from '../use-stable-callback.ts';
import {
  ContextInputMessages,
  hasWriteChoice,
  WriteGreeting,
  WriteTemplates,
} from '../write/context-input-messages.tsx';
import { DraftCard } from '../write/draft-card.tsx';
import { ToneChips } from '../write/tone-chips.tsx';
import { useAnswerVersions } from '../write/use-answer-versions.tsx';
import { useWriteDraft } from '../write/use-write-draft.ts';
import { ChatTitle } from './chat-title.tsx';
import * as styles from './conversation-chat-pane.css.ts';
import { KeepPlace } from './keep-place.ts';
import { SlowAnswer } from './slow-answer.tsx';
import { useAnswerRating } from './use-answer-rating.tsx';
import { useFindBar } from './use-find-bar.tsx';
import { useFollowEnd } from './use-follow-end.ts';
import { useShownMessages } from './use-shown-messages.ts';

const writeAgents = ['write'];

/** The editor is large, and most chats have no draft. */
const WritePane = lazy(async () => ({
  default: (await import('../write/write-pane.tsx')).WritePane,
}));

const ComparedAnswers = lazy(async () => ({
  default: (await import('../compare/compared-answers.tsx')).ComparedAnswers,
}));

export interface ConversationChatPaneProps extends ChatPaneProps {
  conversationId: string;
  /** Somebody else's, of which the user gets a copy by answering. */
  shared?: SharedChat | undefined;
  /** What the chat begins with, once it is there. */
  onOpen?: (chat: Chat) => void;
}

/** A chat: what has been said, and where the user goes on. */
export function ConversationChatPane(props: ConversationChatPaneProps) {
  return (
    <ComposeAnalyticsContextProvider>
      <ChatPane {...props} />
    </ComposeAnalyticsContextProvider>
  );
}

function ChatPane({
  conversationId,
  shared,
  onOpen,
  variant = 'default',
  overridePostUserMessage,
  isQuiet = false,
  autoSubmitConfig,
  emptyState,
  overrideFooter,
  leftTitleActions,
  rightTitleActions,
  afterMessagesNode,
}: ConversationChatPaneProps) {
  const { t } = useTranslation();
  const { conversation } = useConversation(conversationId);
  const composerRef = useRef<ChatComposerHandle>(null);
  /** The keyboard has been in this chat. */
  const isUsed = useRef(false);
  const scrollerRef = useRef<HTMLDivElement>(null);
  const threadRef = useRef<HTMLDivElement>(null);
  const startRef = useRef<HTMLDivElement>(null);
  const { isAway, scrollToEnd } = useFollowEnd(scrollerRef, threadRef);
  const { comparison, isAnswering, post } = useComparison(conversationId);
  // Of two answers each may have a draft of its own.
  const write = useWriteDraft(conversationId, comparison ? undefined : conversation);
  const renderVersion = useAnswerVersions(conversationId, conversation, write);
  const { chat, toolCallsRunner } = useChat({
    conversationId,
    conversation,
    focusInput: () => composerRef.current?.focus(),
    shared,
    getAgentPayload: write.getAgentPayload,
    // What is said beside an open draft is about it.
    defaultAgentIds: write.isShown ? writeAgents : undefined,
    overridePostUserMessage: overridePostUserMessage ?? (write.draft ? undefined : post),
  });
  const settledChat = useSettledChat(chat);
  const { retry, retriedPlaces } = useRetryMessage(chat, conversation);
  const fileDrop = useFileDrop(chat);
  const answerSelection = useAnswerSelection(conversationId);

  const onItsWay = useAtomValue(messageOnItsWayAtom(conversationId));
  const messages = conversation?.messages ?? [];
  const isOnItsWay = onItsWay !== undefined && !hasNewQuestion(messages, onItsWay.known);
  const seeded = useSeededOnboardingStreaming({ conversationId, conversation });
  const told = useSimulatedStreaming(
    messages,
    seeded.shouldSimulateStreaming,
    seeded.onSimulateStreamingComplete,
  );
  const shown = isOnItsWay ? [...told, onItsWay.message] : told;
  const { firstShown, showFrom } = useShownMessages(shown.length, scrollerRef, startRef);
  const progress = useConversationProgress(
    conversationId,
    conversation && { ...conversation, messages: shown },
  );
  const isRunning = progress.isWaitingForResponse || isAnswering;
  const { submitMessage } = chat;
  const isTemporary = chat.messageOptions.skipPersistence ?? false;
  const canBeTemporary = useFeatureEnabled('vesk_2025_06_13_assist_incognito_mode', false);
  const toggleTemporary = useStableCallback(() =>
    chat.setMessageOptions(({ skipPersistence, ...options }) =>
      skipPersistence ? options : { ...options, skipPersistence: true },
    ),
  );
  useEndOfTemporaryChat(conversationId, isTemporary);
  const sharing = useSharing(conversationId, conversation, isTemporary);
  const canShare = sharing.shareAnswer !== undefined;
  const shareAnswer = useStableCallback((message: ConversationMessage) =>
    sharing.shareAnswer?.(message),
  );
  const shareChat = useStableCallback(() => sharing.shareChat?.());
  const { rate, feedbackModal } = useAnswerRating(conversation);
  const { findBar, openFindBar } = useFindBar({
    threadRef,
    messages: shown,
    showAll: () => showFrom(0),
    onClose: () => composerRef.current?.focus(),
  });
  const handlers = useMemo<AnswerHandlers>(
    () => ({
      conversationId,
      retry,
      rate,
      ...(canShare && { share: shareAnswer }),
      ask: (question) => submitMessage(question),
      actOnCard: (flairAction, text = '') =>
        submitMessage(text, { isRetry: true, request: { flairAction } }),
      renderWork: renderVersion,
    }),
    [conversationId, retry, rate, canShare, shareAnswer, submitMessage, renderVersion],
  );

  useEffect(() => {
    scrollToEnd();
    // What the user has pressed goes with the question, such as a suggestion: they go on at the field.
    if (onItsWay && isUsed.current && !hasKeyboard(document.activeElement)) {
      composerRef.current?.focus();
    }
  }, [scrollToEnd, onItsWay]);
  useOnce(() => {
    if (!isQuiet) composerRef.current?.focus();
    onOpen?.(chat);
    if (autoSubmitConfig) {
      const { message, attachments } = autoSubmitConfig;
      void chat.submitMessage(message, { attachments });
    }
  }, conversation !== undefined);

  const title = normalizeConversationTitle(conversation?.title || shared?.title);
  const last = comparison ? undefined : messages.at(-1);
  const stop = useStableCallback(() => {
    seeded.onSimulateStreamingComplete();
    void getp('conversation').cancelConversationRequest(conversationId);
    composerRef.current?.focus();
  });
  const hasAnswered =
    !isRunning && last?.status === 'success' && last.messageType.case === 'assistantMessage';
  const isEmpty = conversation !== undefined && shown.length === 0;
  const isWriting = chat.messageOptions.agentIds?.includes('write') ?? false;
  const isChoosing = isWriting && !hasWriteChoice(write.selection);
  return (
    <section
      className={styles.frame}
      aria-label={title || t('chat_label')}
      data-variant={variant}
      onFocus={() => {
        isUsed.current = true;
      }}
    >
      <div className={styles.pane} {...fileDrop.handlers}>
        {fileDrop.overlay}
        <ChatTitle
          title={title}
          serverConversationId={conversation?.serverConversationId}
          hasActions={variant === 'default'}
          isTemporary={isTemporary}
          onToggleTemporary={canBeTemporary && isEmpty ? toggleTemporary : undefined}
          onFind={isEmpty ? undefined : openFindBar}
          onShare={canShare ? shareChat : undefined}
          left={leftTitleActions}
          right={rightTitleActions}
        />
        {findBar}
        {sharing.banner}
        {feedbackModal}
        <div ref={scrollerRef} className={styles.scroller} data-compares={comparison !== undefined}>
          <div ref={threadRef} className={styles.thread}>
            {shared && <SharedLinkHeader owner={shared.owner} />}
            {isEmpty &&
              (emptyState ??
                (isChoosing ? (
                  <WriteGreeting />
                ) : isWriting ? (
                  <ContextInputMessages chat={chat} write={write} />
                ) : (
                  <ChatGreeting isTemporary={isTemporary} />
                )))}
            {firstShown === 0 && <AgentOfChat conversation={conversation} />}
            <KeepPlace scrollerRef={scrollerRef} firstShown={firstShown} />
            {!isEmpty && <div ref={startRef} className={styles.start} />}
            <AnswerSelectionContext value={answerSelection}>
              <ConversationMessageList
                messages={comparison ? untilLastQuestion(shown) : shown}
                firstShown={firstShown}
                retriedPlaces={retriedPlaces}
                progressComponent={!comparison && progress.progressComponent}
                lastAnswerEnd={
                  hasAnswered &&
                  answerEnds.map(({ id, Component }) => (
                    <Component key={id} chat={settledChat} message={last} />
                  ))
                }
                handlers={handlers}
              />
            </AnswerSelectionContext>
            {comparison && (
              <Suspense fallback={null}>
                <ComparedAnswers
                  chat={chat}
                  comparison={comparison}
                  conversation={isOnItsWay ? undefined : conversation}
                />
              </Suspense>
            )}
            {!isRunning && !comparison && <ToolCallsCard runner={toolCallsRunner} />}
            {conversation?.isSilent && isRunning && <SlowAnswer onStop={stop} />}
            {!isRunning && isUnanswered(last) && (
              <div className={styles.unanswered}>
                <Button variant="opacity" size="small" onClick={retry}>
                  {t('retry')}
                </Button>
              </div>
            )}
            {!chat.messageOptions.hideFollowUpSuggestions && conversation && !comparison && (
              <SuggestedQueryChips
                suggestedQueries={hasAnswered ? conversation.suggestedQueries : []}
                isLoading={progress.showFollowUpSuggestionsSkeleton}
                onSubmit={({ text, agentIds }) =>
                  void chat.submitMessage(text, { ...(agentIds && { agentIds }) })
                }
              />
            )}
            {conversation &&
              variant === 'default' &&
              hasAnswered &&
              !isWriting &&
              !write.isShown &&
              !isTemporary && (
                <ChatInvitation
                  conversation={conversation}
                  isForNewUser={seeded.showConnectorSuiteUpsell}
                />
              )}
            {!isRunning && <DraftCard conversationId={conversationId} write={write} />}
            {write.isShown && !isRunning && <ToneChips chat={chat} write={write} />}
            {afterMessagesNode}
          </div>
        </div>
        <footer className={styles.foot}>
          <SelectedSourcesBar chat={settledChat} />
          {isAway && (
            <div className={styles.toEnd}>
              <IconButton
                shape="circular"
                variant="transparent"
                aria-label={t('cowork_scroll_to_bottom')}
                className={styles.toEndButton}
                onClick={() => {
                  scrollToEnd();
                  composerRef.current?.focus();
                }}
              >
                <UIIcon src={ArrowDown} size="small" />
              </IconButton>
            </div>
          )}
          {overrideFooter ?? (
            <>
              <AppSuggestions conversationId={conversationId} />
              <ChatComposer
                ref={composerRef}
                chat={settledChat}
                isRunning={isRunning}
                placeholder={
                  (shared && t('shared_chat_input_placeholder')) ||
                  ((isWriting || write.isShown) && t('compose_prompt_vesk_placeholder')) ||
                  (variant === 'stack-sidebar' && t('stack_chat_assistant_prompt')) ||
                  undefined
                }
                onStop={stop}
              />
            </>
          )}
        </footer>
        {!emptyState && (
          <div className={styles.belowField} data-is-open={isEmpty && (isChoosing || !isWriting)}>
            {isEmpty && isChoosing && <WriteTemplates chat={chat} write={write} />}
            {isEmpty &&
              !isWriting &&
              (chat.messageOptions.kqzSearchScope ? (
                <FileOpStarters chat={chat} />
              ) : (
                <ChatStarters chat={chat} />
              ))}
          </div>
        )}
      </div>
      {write.isShown && (
        <Suspense fallback={null}>
          <WritePane chat={chat} write={write} isRunning={isRunning} />
        </Suspense>
      )}
      {paneNeighbours.map(({ id, Component }) => (
        <Component key={id} chat={settledChat} />
      ))}
    </section>
  );
}

/** The user has stopped the assistant before it said anything. */
function isUnanswered(message: ConversationMessage | undefined): boolean {
  return message?.messageType.case === 'userMessage' && !message.messageType.value.llmIgnore;
}

function hasKeyboard(element: Element | null): boolean {
  return element !== null && element !== document.body && !element.matches(':disabled');
}

/** Runs it when the condition holds for the first time. */
function useOnce(run: () => void, condition: boolean): void {
  const isDone = useRef(false);
  useEffect(() => {
    if (!condition || isDone.current) return;
    isDone.current = true;
    run();
  });
}
