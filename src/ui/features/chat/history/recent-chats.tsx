import { useLocation } from 'react-router';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { SubNavButton } from '#ui/shell/navigation/sub-nav-button.tsx';
import { useConversationList } from '../client/conversation-list.ts';
import { conversationRoute } from '../entry/chat-route.ts';
import * as styles from './recent-chats.css.ts';

const mostRows = 10;

/** The latest chats, in the navigation. */
export function RecentChats() {
  const { t } = useTranslation();
  const { pathname, search } = useLocation();
  const { filteredConversationList: chats = [] } = useConversationList();
  const openId = new URLSearchParams(search).get('serverConversationId');
  if (chats.length === 0) return null;
  return (
    <section aria-labelledby="recent-chats">
      <h2 id="recent-chats" className={styles.heading}>
        {t('chats')}
      </h2>
      <ul className={styles.rows}>
        {chats.slice(0, mostRows).map((chat) => (
          <SubNavButton
            key={chat.serverConversationId}
            navTab="chat-session"
            title={normalizeConversationTitle(chat.title) || t('compose_session_untitled_label')}
            to={conversationRoute(chat)}
            isActiveOverride={
              chat.serverConversationId === openId && !pathname.startsWith('/stacks/')
            }
          />
        ))}
      </ul>
    </section>
  );
}
