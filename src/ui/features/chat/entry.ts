/** The chat with the assistant: what other features put into it and what they take from it. */

import { lazy } from 'react';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { latePart } from '#ui/page/late-part.tsx';
import type { Chat } from './chat-part.ts';
import type { LaunchOptions } from './entry/launch-chat.ts';
import type { PendingToolCallsProps } from './tools/pending-tool-calls.tsx';

export type * from './chat-part.ts';

// Opening chats

export { chatRoute, conversationRoute } from './entry/chat-route.ts';
export {
  type ChatNavigation,
  useChatNavigation,
  useLaunchChat,
} from './entry/use-chat-navigation.ts';

// A chat in a place of its own

export type { ConversationChatPaneProps } from './pane/conversation-chat-pane.tsx';
/** Loaded when it is first shown: put a `Suspense` around it. */
export const ConversationChatPane = lazy(async () => ({
  default: (await import('./pane/conversation-chat-pane.tsx')).ConversationChatPane,
}));

/** Begins a chat in such a place with what was asked for: call it when the chat has opened. */
export async function launchChat(
  chat: Chat,
  launch: ChatNavigationState,
  options?: LaunchOptions,
): Promise<void> {
  await (await import('./entry/launch-chat.ts')).launchChat(chat, launch, options);
}

/** What the assistant wants to know or to do, in an answer that stands elsewhere. */
export const PendingToolCalls = latePart<PendingToolCallsProps>(
  async () => (await import('./tools/pending-tool-calls.tsx')).PendingToolCalls,
);

// Who is talked to

export {
  AgentChatHeader,
  type AgentChatHeaderProps,
  AgentIntroHeader,
  type AgentIntroHeaderProps,
} from './agents/agent-headers.tsx';

// Conversations

export { dailySummaryConversationIdAtom } from './assistant/daily-summary.ts';
export { useConversationList } from './client/conversation-list.ts';
export { useConversation } from './client/conversation-state.ts';
export { useConversationProgress } from './progress/use-conversation-progress.tsx';

// What the user has chosen for all chats

export {
  type AvailableModels,
  chatPreferences,
  useAvailableModels,
  useModelAgentPreferences,
  useSelectedModel,
} from './preferences/chat-preferences.ts';

// What users tell of their work when they begin

export {
  COMPANY_SIZE_V1,
  KIND_OF_WORK_V1,
  type ProfilingQuestion,
} from './survey/profiling-questions.ts';
export { useProfilingCompanySize, useProfilingKindOfWork } from './survey/use-profiling.ts';
