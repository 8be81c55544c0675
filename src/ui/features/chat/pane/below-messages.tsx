/*
 * Draws what follows the last message: tool calls, a notice about a slow answer, a way to retry,
 * suggested questions, the invitation to connect apps, and the draft with its tones. Nearly all of
 * it depends on `last`, which the pane holds back while an answer is on its way, and on
 * `isRunning`. A suggested question that is picked is logged and then asked through the same chat.
 */
import type { ConversationMessage, SuggestedQuery } from '#chat-model/conversation.ts';
import { SuggestedQueryChips } from '#ui/features/answers/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  composePromptSentEvent,
  followUpSuggestionEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import { Unanswered } from '#ui/thread/messages/failure.tsx';
import { ask } from '../assistant/ask.ts';
import type { Chat } from '../chat-part.ts';
import { isForWriting } from '../empty/chat-beginning.tsx';
import { ChatInvitation } from '../invitations/chat-invitation.tsx';
import { ToolCallsCard } from '../tools/tool-calls-card.tsx';
import type { ToolCallsRunner } from '../tools/use-tool-calls-runner.ts';
import { DraftCard } from '../write/draft-card.tsx';
import { ToneChips } from '../write/tone-chips.tsx';
import type { WriteDraft } from '../write/use-write-draft.ts';
import { SlowAnswer } from './slow-answer.tsx';

export interface BelowMessagesProps {
  chat: Chat;
  write: WriteDraft;
  toolCallsRunner: ToolCallsRunner;
  isRunning: boolean;
  /** Absent while the chat waits for the assistant, or for the user's choice between two answers. */
  last: ConversationMessage | undefined;
  /** The answer is there, and questions that may follow it are still being thought of. */
  isThinkingOfQuestions: boolean;
  /** There is room to invite the user to more. */
  canInvite: boolean;
  isForNewUser: boolean;
  /**
   * Without it the retry offer is left out, even if the last question has no answer.
   */
  onRetry: (() => void) | undefined;
  onStop: () => void;
}

/** What the user can do next, or has to wait for. */
export function BelowMessages({
  chat,
  write,
  toolCallsRunner,
  isRunning,
  last,
  isThinkingOfQuestions,
  canInvite,
  isForNewUser,
  onRetry,
  onStop,
}: BelowMessagesProps) {
  const { conversation, conversationId, messageOptions } = chat;
  const { logComposeEvent } = useComposeAnalyticsContext({
    conversationId,
    actionSurfaceComponent: 'compose_chat_pane',
  });
  // Logs two events, one for the prompt and one for the picked suggestion, and then asks. The text
  // serves as both query and length: 'Why?' is logged with a length of 4. A suggestion without
  // agents passes undefined instead of an options object.
  const askSuggested = ({ text, agentIds }: SuggestedQuery) => {
    const prompt = {
      queryString: text,
      queryLength: text.length,
      promptType: 'follow_up_question',
    };
    logComposeEvent(composePromptSentEvent(prompt));
    logComposeEvent(followUpSuggestionEvent({ generatedQueryString: text }));
    void ask(chat, text, agentIds && { agentIds });
  };
  // False while `last` is held back, which empties the suggestions and keeps the invitation away.
  const hasAnswered = isFinishedAnswer(last);
  // The invitation is kept out of chats for writing, chats with an open draft and chats that skip
  // persistence.
  const isPlainChat = !isForWriting(chat) && !write.isShown && !messageOptions.skipPersistence;
  return (
    <>
      {last && <ToolCallsCard runner={toolCallsRunner} />}
      {conversation?.isSilent && isRunning && <SlowAnswer onStop={onStop} />}
      {onRetry && isUnanswered(last) && <Unanswered onRetry={onRetry} />}
      {!messageOptions.hideFollowUpSuggestions && (
        <SuggestedQueryChips
          suggestedQueries={hasAnswered ? (conversation?.suggestedQueries ?? []) : []}
          isLoading={isThinkingOfQuestions}
          onSubmit={askSuggested}
        />
      )}
      {conversation && hasAnswered && canInvite && isPlainChat && (
        <ChatInvitation conversation={conversation} isForNewUser={isForNewUser} />
      )}
      {!isRunning && <DraftCard conversationId={conversationId} write={write} />}
      {!isRunning && write.isShown && <ToneChips chat={chat} write={write} />}
    </>
  );
}

/**
 * Both conditions are needed: an answer that is still streaming or has failed isn't a success, and
 * a user's message isn't an answer whatever its status. No message gives false.
 */
function isFinishedAnswer(message: ConversationMessage | undefined): boolean {
  return message?.status === 'success' && message.messageType.case === 'assistantMessage';
}

/** The user has stopped the assistant before it said anything. */
function isUnanswered(message: ConversationMessage | undefined): boolean {
  // A question marked llmIgnore isn't waiting for an answer, so it gets no offer to retry.
  return message?.messageType.case === 'userMessage' && !message.messageType.value.llmIgnore;
}
