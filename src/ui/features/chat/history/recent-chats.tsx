/*
 * Lists the first chats of the shared conversation list in the navigation, followed by a button
 * that opens the whole history. It keeps track of which row is being renamed, while pinning and
 * deleting go straight to the shared chat actions.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  NavigationRowSkeletons,
  NavigationSection,
} from '#ui/shell/navigation/navigation-section.tsx';
import { SubNavButton } from '#ui/shell/navigation/sub-nav-button.tsx';
import { useConversationList } from '../client/conversation-list.ts';
import { deleteChat, togglePin } from './chat-actions.tsx';
import { NavChatSessionRow } from './nav-chat-session-row.tsx';
import { showHistory } from './show-history.tsx';
import { useCanPin } from './use-can-pin.ts';

/**
 * Further chats are cut off here and reached through the button below the rows.
 */
const mostRows = 10;

/** The latest chats, in the navigation. */
export function RecentChats() {
  const { t } = useTranslation();
  const { filteredConversationList: chats } = useConversationList();
  const canPin = useCanPin();
  // One id and not a flag per row, so starting to rename a chat ends the field of another.
  const [renamedId, setRenamedId] = useState<string>();
  // An empty list hides the section. While the list is still undefined this comparison is false,
  // so the skeletons below get their turn.
  if (chats?.length === 0) return null;
  return (
    <NavigationSection title={t('chats')}>
      {!chats && <NavigationRowSkeletons widths={[150, 120, 160, 130]} />}
      {chats?.slice(0, mostRows).map((chat) => (
        <NavChatSessionRow
          key={chat.serverConversationId}
          conversation={chat}
          onDeleteConversation={(it) => deleteChat(it)}
          {...(canPin && { onPinConversation: togglePin })}
          onRenameConversation={({ serverConversationId }) => setRenamedId(serverConversationId)}
          isRenaming={renamedId === chat.serverConversationId}
          onRenameComplete={() => setRenamedId(undefined)}
        />
      ))}
      {chats && (
        <SubNavButton
          navTab="viewAllChats"
          title={t('compose_view_all_sessions')}
          isSelectable={false}
          noContentMargin
          textColor="subtle"
          onClick={() => void showHistory()}
        />
      )}
    </NavigationSection>
  );
}
