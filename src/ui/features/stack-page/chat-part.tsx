import { useLocation } from 'react-router';
import { getConversationStackBinding } from '#chat-model/conversation-info.ts';
import type { Chat, ChatPart } from '#ui/features/chat/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import type { StackSourcesProps } from './chat-sources/stack-sources.tsx';

const StackSources = latePart<StackSourcesProps>(
  async () => (await import('./chat-sources/stack-sources.tsx')).StackSources,
);

/** Beside a chat about a stack on a page of its own. On the stack's page all of that is there already. */
function SourcesOfStack({ chat }: { chat: Chat }) {
  const { conversation, messageOptions } = chat;
  const binding = getConversationStackBinding(
    conversation?.clientContext ?? messageOptions.clientContext,
    conversation?.stackId ?? messageOptions.stackId,
  );
  const isOnChatPage = useLocation().pathname.startsWith('/chat');
  if (!binding || !isOnChatPage) return null;
  return <StackSources key={binding.sharingId} chat={chat} shareId={binding.sharingId} />;
}

const part: ChatPart = {
  besidePane: [{ id: 'stack-sources', order: 20, Component: SourcesOfStack }],
};

export default part;
