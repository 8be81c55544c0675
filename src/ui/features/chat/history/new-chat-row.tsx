import { useLocation } from 'react-router';
import { GlobalNavLink, type GlobalNavLinkProps } from '#ui/shell/navigation/global-nav-link.tsx';
import { useConversationList } from '../client/conversation-list.ts';
import { chatRoute } from '../entry/chat-route.ts';

/** In the navigation: open until something has been asked. Then the chat has a row of its own. */
export function NewChatRow(props: GlobalNavLinkProps) {
  const { pathname, search } = useLocation();
  const { filteredConversationList: chats } = useConversationList();
  const parameters = new URLSearchParams(search);
  const localId = parameters.get('conversationId');
  const hasOwnRow =
    parameters.has('serverConversationId') ||
    chats?.some(({ serverConversationId }) => serverConversationId === localId);
  return <GlobalNavLink {...props} isActiveOverride={pathname === chatRoute && !hasOwnRow} />;
}
