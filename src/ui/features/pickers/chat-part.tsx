/*
 * Puts the controls menu into a chat's input and completes message requests from the stored agent
 * choice, which the picker keeps under the same query. The toggle for a temporary chat goes along
 * while the chat has no messages. Agents named in the request go before the stored one.
 */
import type { Chat, ChatPart } from '#ui/features/chat/entry.ts';
import { chatPreferences } from '#ui/features/chat/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { agentIgnoresModel } from './choices/agent-options.ts';
import { ChatControls } from './menu/chat-controls.tsx';

function ControlsOfChat({ chat }: { chat: Chat }) {
  const isNew = !chat.conversation?.messages.length;
  return (
    <ChatControls
      actionSurfaceComponent="compose_chat_pane"
      focusInput={chat.focusInput}
      isTemporaryChatActive={chat.messageOptions.skipPersistence ?? false}
      toggleTemporaryChat={
        isNew
          ? () =>
              chat.setMessageOptions(({ skipPersistence, ...options }) =>
                skipPersistence ? options : { ...options, skipPersistence: true },
              )
          : undefined
      }
    />
  );
}

const part: ChatPart = {
  inputControls: [{ id: 'chat-controls', order: 10, Component: ControlsOfChat }],
  /** The chosen agent answers what nobody else was asked for. */
  async completeMessage(_chat, request) {
    // An empty list counts as no agent named, so the stored choice is used then too.
    const chosen = request.agentIds?.length
      ? undefined
      : await queryClient.ensureQueryData(chatPreferences.selectedAgent);
    const { model, ...others } = chosen ? { ...request, agentIds: [chosen] } : request;
    const isModelIgnored = others.agentIds?.some(agentIgnoresModel) ?? false;
    // Without a model, or with an agent that ignores it, the key is left out altogether.
    return isModelIgnored || model === undefined ? others : { ...others, model };
  },
};

export default part;
