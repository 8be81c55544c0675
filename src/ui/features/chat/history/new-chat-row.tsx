import { useLocation } from 'react-router';
import { GlobalNavLink, type GlobalNavLinkProps } from '#ui/shell/navigation/global-nav-link.tsx';
import { chatRoute } from '../entry/chat-route.ts';

/** In the navigation: open as long as nothing has been answered. Later the chat has a row of its own. */
export function NewChatRow(props: GlobalNavLinkProps) {
  const { pathname, search } = useLocation();
  const isNew = !new URLSearchParams(search).has('serverConversationId');
  return <GlobalNavLink {...props} isActiveOverride={pathname === chatRoute && isNew} />;
}
