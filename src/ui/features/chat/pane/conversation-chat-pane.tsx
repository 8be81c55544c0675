/*
 * Puts a whole chat together: it reads the conversation by its id, derives what state the chat is
 * in, and hands that to the thread, the composer, the title and the draft. The hooks build on each
 * other: the draft comes first, then the chat that asks with the draft in mind, then the messages,
 * and from these whether the chat is running, empty or ready for a next step. Comparing two
 * answers suspends much of this, as there is then no single last answer. The variant decides how
 * much stands around the messages, least of all for trying out an agent.
 */
import { useEffect, useRef } from 'react';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { untilLastQuestion } from '#chat-model/last-turn.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { AnswerSelectionContext, ConversationMessageList } from '#ui/features/answers/entry.ts';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { FoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { Thread } from '#ui/thread/thread.tsx';
import type { ThreadHandle } from '#ui/thread/thread-handle.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { AgentOfChat } from '../agents/agent-of-chat.tsx';
import { paneNeighbours } from '../assistant/chat-parts.ts';
import { useChat } from '../assistant/use-chat.ts';
import { useRetryMessage } from '../assistant/use-retry-message.ts';
import { useSettledChat } from '../assistant/use-settled-chat.ts';
import type { Chat, ChatPaneProps } from '../chat-part.ts';
import { useConversation } from '../client/conversation-state.ts';
import type { ComparedAnswersProps } from '../compare/compared-answers.tsx';
import { useComparison } from '../compare/use-comparison.ts';
import { AppNotices } from '../composer/app-notices.tsx';
import { ChatComposer, fileDropOf } from '../composer/chat-composer.tsx';
import { useKeptPrompt } from '../composer/use-kept-prompt.ts';
import { ChatIntroduction, ChatOffers } from '../empty/chat-beginning.tsx';
import type { SharedChat } from '../entry/open-shared-chat.ts';
import { useTemporaryChat } from '../entry/use-temporary-chat.ts';
import { useConversationProgress } from '../progress/use-conversation-progress.tsx';
import { useAnswerSelection } from '../selection/selected-answer-results.ts';
import { SelectedSourcesSnackbar } from '../selection/selected-sources-snackbar.tsx';
import { SharedLinkHeader } from '../sharing/shared-link-header.tsx';
import { useSharing } from '../sharing/use-sharing.tsx';
import { useAnswerVersions } from '../write/use-answer-versions.tsx';
import { useKeptChoice } from '../write/use-kept-choice.ts';
import { useWriteDraft } from '../write/use-write-draft.ts';
import type { WritePaneProps } from '../write/write-pane.tsx';
import { ChatOfAnswersContext } from './answer-ends.tsx';
import { BelowMessages } from './below-messages.tsx';
import { ChatTitle } from './chat-title.tsx';
import * as styles from './conversation-chat-pane.css.ts';
import { useAnswerHandlers } from './use-answer-handlers.tsx';
import { useCatchUp } from './use-catch-up.ts';
import { useChatOpening } from './use-chat-opening.ts';
import { useFieldHint } from './use-field-hint.ts';
import { useFindBar } from './use-find-bar.tsx';
import { useThread } from './use-thread.ts';

/**
 * Kept outside the component so that the chat gets the same array with each render.
 */
const writeAgents = ['write'];

/** The editor is large, and most chats have no draft. */
const WritePane = latePart<WritePaneProps>(
  async () => (await import('../write/write-pane.tsx')).WritePane,
);

/**
 * Imported when it is first needed, like the editor, since it is drawn only while two answers are
 * compared.
 */
const ComparedAnswers = latePart<ComparedAnswersProps>(
  async () => (await import('../compare/compared-answers.tsx')).ComparedAnswers,
);

export interface ConversationChatPaneProps extends ChatPaneProps {
  /**
   * Key to nearly everything here: conversation, draft, comparison, thread, selection and
   * cancelling all go by it.
   */
  conversationId: string;
  /** Set for somebody else's chat, of which the user gets a copy by answering. */
  shared?: SharedChat | undefined;
  /** Nothing has been said yet: its beginning is drawn before the conversation is there. */
  isNew?: boolean;
  /** Runs once the conversation is there, for what the chat begins with. */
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

/**
 * Kept apart from the exported component because the parts inside use compose analytics, whose
 * provider has to be above them.
 */
function ChatPane({
  conversationId,
  shared,
  isNew = false,
  onOpen,
  variant = 'default',
  overridePostUserMessage,
  isQuiet = false,
  autoSubmitConfig,
  emptyState,
  placeholder,
  isInputDisabled = false,
  overrideFooter,
  leftTitleActions,
  rightTitleActions,
  afterMessagesNode,
}: ConversationChatPaneProps) {
  const { t } = useTranslation();
  // Undefined until the conversation is there, so what follows has to cope without it.
  const { conversation } = useConversation(conversationId);
  useCatchUp(conversationId);
  // Filled once the thread is mounted. The callbacks below read it when they are called, so a call
  // before that does nothing.
  const threadRef = useRef<ThreadHandle>(null);
  const contentRef = useRef<HTMLDivElement>(null);
  const focusPrompt = () => threadRef.current?.focusPrompt();
  // `post` goes into useChat below, so that a question can be answered twice; `comparison` is set
  // while two answers stand side by side.
  const { comparison, isAnswering, post } = useComparison(conversationId);
  const isForAgent = variant === 'workflow-agent-preview';
  // Of two answers each may have a draft of its own.
  const hasDraft = !comparison && !isForAgent;
  // Without a conversation there is nothing to take a draft from, so passing undefined turns
  // drafts off for comparisons and for trying out an agent.
  const write = useWriteDraft(conversationId, hasDraft ? conversation : undefined);
  const isNarrow = useIsNarrowWindow();
  // Without room the draft lies over the chat instead of beside it. This goes into `data-draft`
  // below, and 'over' hides the thread through styles.pane.
  const hasRoomForDraft = !isNarrow && variant !== 'stack-sidebar';
  // What is said beside an open draft is about it. One that lies over the chat has to be closed first.
  const isAboutDraft = write.isShown || (write.draft !== '' && !hasRoomForDraft);
  const renderVersion = useAnswerVersions(conversationId, conversation, write);
  // Who takes a message is decided in order: the caller's override, then nobody special if there
  // is a draft, and otherwise the comparison. So text about a draft isn't answered twice. Take a
  // draft 'Hi' that is closed: in a wide default pane no agent is preset, but in a narrow window
  // `isAboutDraft` holds and the 'write' agent is.
  const { chat, toolCallsRunner } = useChat({
    conversationId,
    conversation,
    focusInput: focusPrompt,
    shared,
    getAgentPayload: write.getAgentPayload,
    defaultAgentIds: isAboutDraft ? writeAgents : undefined,
    overridePostUserMessage: overridePostUserMessage ?? (write.draft ? undefined : post),
  });
  // Goes to the composer, the snackbar, the neighbours and the context of the answers. A context
  // draws its readers anew whenever its value changes, even memoized ones, so the answers don't
  // get `chat` itself.
  const settledChat = useSettledChat(chat);
  // `write.isChangedSince` comes from the draft, so the draft has to be set up before retrying is.
  const { retry: askAgain, retriedPlaces } = useRetryMessage(
    chat,
    conversation,
    write.isChangedSince,
  );
  // Where nobody can ask on, asking again would fail as well.
  const retry = isInputDisabled ? undefined : askAgain;
  const answerSelection = useAnswerSelection(conversationId);

  // From here on the thread's messages count, not the conversation's own.
  const thread = useThread(conversationId, conversation);
  const { messages, sent } = thread;
  // Gets the conversation with the thread's messages put in, so that progress is judged by the
  // same list that is drawn. A missing conversation stays missing.
  const progress = useConversationProgress(
    conversationId,
    conversation && { ...conversation, messages },
  );
  // A comparison has its own way of answering, so either one makes the chat run.
  const isRunning = progress.isWaitingForResponse || isAnswering;
  // A conversation that hasn't loaded isn't taken for an empty one unless the caller says it is
  // new; otherwise an old chat would briefly show the introduction. With `isNew` the beginning is
  // drawn at once.
  const isEmpty = (conversation !== undefined || isNew) && messages.length === 0;
  // Held back while running or comparing, which takes away the tool calls, retry, suggestions and
  // invitation below the messages. An empty chat gives undefined as well.
  const last = isRunning || comparison ? undefined : messages.at(-1);
  // Needs `isEmpty` and yields `isTemporary`, which keeping the prompt, keeping the choice and
  // sharing all rely on, so it stands between them.
  const { isTemporary, toggleTemporary } = useTemporaryChat(chat, isEmpty);
  useKeptPrompt(conversationId, {
    isTemporary,
    isInNewChat: isEmpty && variant === 'default',
  });
  // Only a new, lasting chat in the default pane qualifies: a temporary chat, a sidebar or one
  // with messages is left out.
  useKeptChoice(chat, write, isEmpty && !isTemporary && variant === 'default');
  const sharing = useSharing(conversationId, conversation, isTemporary || isForAgent);
  // Keeps one identity while `sharing` changes, for the sake of the memoized title. Whether
  // sharing is possible is still told by `sharing.shareChat`, which decides below if the button
  // gets this function.
  const shareChat = useStableCallback(() => sharing.shareChat?.());
  const { handlers, feedbackModal } = useAnswerHandlers(chat, retry, sharing, renderVersion);
  // Searches the drawn messages through the same `contentRef` that the thread fills.
  const { findBar, openFindBar } = useFindBar({
    threadRef: contentRef,
    messages,
    // The thread may start at a later message, with `firstShown` above 0, so the find bar needs a
    // way to have the earlier ones drawn.
    showAll: () => threadRef.current?.showAll(),
    onClose: focusPrompt,
    isBeside: variant === 'stack-sidebar',
  });

  // Runs after the first render without an open draft and each time the draft is closed. While the
  // draft is open the thread leaves the keyboard alone.
  useEffect(() => {
    if (!write.isShown) threadRef.current?.keepKeyboard();
  }, [write.isShown]);
  const takeFreeKeyboard = () => threadRef.current?.takeFreeKeyboard();
  useChatOpening(chat, { isQuiet, autoSubmitConfig, takeFreeKeyboard, onOpen });

  // An empty title falls through to the shared one, which ?? would not do.
  const title = normalizeConversationTitle(conversation?.title || shared?.title);
  // With the first answer the user has a copy of their own.
  const isSomebodyElses = shared !== undefined && !conversation?.serverConversationId;
  const fieldHint = useFieldHint(chat, { variant, placeholder, isSomebodyElses, isAboutDraft });
  // Aborts the message sent from here and also cancels by conversation id. The second is needed
  // when an answer is under way but nothing was `sent` from this pane. Cancelling isn't awaited,
  // so the prompt gets the focus at once.
  const stop = useStableCallback(() => {
    thread.showAll();
    sent?.stop.abort();
    void getp('conversation').cancelConversationRequest(conversationId);
    focusPrompt();
  });
  // React writes a false `data-` attribute as the text "false", so a closed draft gives
  // data-draft="false", which the selector for "over" doesn't match. The thread stays mounted
  // under an open draft and is merely hidden where there is no room. The editor stops counting as
  // running once the content of the response is complete, even if the chat itself still runs.
  return (
    <section
      className={styles.frame}
      aria-label={title || t('chat_label')}
      data-is-column={write.isShown || variant === 'stack-sidebar'}
      data-draft={write.isShown && (hasRoomForDraft ? 'beside' : 'over')}
    >
      <Thread
        ref={threadRef}
        className={styles.pane}
        contentRef={contentRef}
        messageCount={messages.length}
        lastQuestion={sent}
        attachments={fileDropOf(settledChat)}
        hasWideContent={comparison !== undefined}
        // Beside a stack, what is typed nowhere may be meant for that.
        takesTyping={variant === 'default'}
        header={
          <>
            {!isForAgent && (
              <ChatTitle
                title={title}
                serverConversationId={conversation?.serverConversationId}
                isEmpty={isEmpty}
                hasActions={variant === 'default'}
                isTemporary={isTemporary}
                onToggleTemporary={toggleTemporary}
                onFind={isEmpty ? undefined : openFindBar}
                onShare={sharing.shareChat && shareChat}
                left={leftTitleActions}
                right={rightTitleActions}
              />
            )}
            {findBar}
            {sharing.banner}
            {feedbackModal}
          </>
        }
        footer={
          <>
            <SelectedSourcesSnackbar chat={settledChat} />
            {overrideFooter ?? (
              <>
                {!isForAgent && <AppNotices conversationId={conversationId} />}
                <ChatComposer
                  chat={settledChat}
                  isRunning={isRunning}
                  hasTools={!isForAgent}
                  isDisabled={isInputDisabled}
                  placeholder={fieldHint}
                  onStop={stop}
                />
              </>
            )}
          </>
        }
        offers={isEmpty && !emptyState && !isForAgent && <ChatOffers chat={chat} write={write} />}
      >
        {(firstShown) => (
          <>
            {shared && <SharedLinkHeader owner={shared.owner} isCopy={!isSomebodyElses} />}
            {isEmpty &&
              (emptyState ?? (!isForAgent && <ChatIntroduction chat={chat} write={write} />))}
            {firstShown === 0 && <AgentOfChat conversation={conversation} />}
            <ChatOfAnswersContext value={settledChat}>
              <AnswerSelectionContext value={answerSelection}>
                <ConversationMessageList
                  messages={comparison ? untilLastQuestion(messages) : messages}
                  firstShown={firstShown}
                  hasMarkdownQuestions={isForAgent}
                  divider={
                    shared && {
                      before: shared.messageCount,
                      text: t('shared_chat_fork_divider_private'),
                    }
                  }
                  retriedPlaces={retriedPlaces}
                  progressComponent={!comparison && progress.progressComponent}
                  handlers={handlers}
                />
              </AnswerSelectionContext>
            </ChatOfAnswersContext>
            {comparison && (
              <ComparedAnswers
                chat={chat}
                comparison={comparison}
                conversation={thread.endsWithSent ? undefined : conversation}
              />
            )}
            <BelowMessages
              chat={chat}
              write={write}
              toolCallsRunner={toolCallsRunner}
              isRunning={isRunning}
              last={last}
              isThinkingOfQuestions={!comparison && progress.showFollowUpSuggestionsSkeleton}
              canInvite={variant === 'default'}
              isForNewUser={thread.isForNewUser}
              onRetry={retry}
              onStop={stop}
            />
            {afterMessagesNode}
          </>
        )}
      </Thread>
      {write.isShown && (
        <>
          <WritePane
            chat={chat}
            write={write}
            isRunning={isRunning && !progress.isResponseContentComplete}
          />
          {variant !== 'stack-sidebar' && <FoldedNavigation />}
        </>
      )}
      {/* Chat and draft fill all the room. */}
      {!write.isShown &&
        paneNeighbours.map(({ id, Component }) => <Component key={id} chat={settledChat} />)}
    </section>
  );
}
