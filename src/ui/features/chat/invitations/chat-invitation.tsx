import { useQuery } from '@tanstack/react-query';
import { memo } from 'react';
import { useNavigate } from 'react-router';
import type { Conversation } from '#chat-model/conversation.ts';
import { getp } from '#mesh/services.ts';
import { useBrowserExtensionInstallOffer } from '#ui/features/connectors/entry.ts';
import { AddAppsUpsellBanner } from '#ui/features/sources/entry.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { useConversationList } from '../client/conversation-list.ts';
import { ExtensionUpsellBanner } from './extension-upsell-banner.tsx';
import { useAddAppsUpsell } from './use-add-apps-upsell.ts';

/** Whoever has had fewer is still finding out what the assistant does here. */
const chatsBeforeExtension = 5;

/** One thing at most that would give the user more of chats like this one. */
export const ChatInvitation = memo(function ChatInvitation({
  conversation,
  isForNewUser = false,
}: {
  conversation: Conversation;
  /** The chat shows new users what the assistant does: they see at once what it needs for that. */
  isForNewUser?: boolean;
}) {
  const navigate = useNavigate();
  const apps = useAddAppsUpsell(conversation, isForNewUser);
  // The small window has no room for it.
  if (apps.isLoading || isLauncherWindow) return null;
  if (!apps.showAddAppsUpsell) return <ExtensionInvitation />;
  return (
    <AddAppsUpsellBanner
      actionSurface="chat"
      actionElement="chat_answer"
      onOpenAddApps={() => void navigate('/settings/apps')}
      onDismiss={apps.onDismiss}
    />
  );
});

function ExtensionInvitation() {
  const { filteredConversationList: chats = [] } = useConversationList();
  const { dismissed, setDismissed } = useDismissableModule('dismissedExtensionUpsellInChat');
  const { extensionInfo } = useBrowserExtensionInstallOffer(true);
  const { data: hasExtension = true } = useQuery({
    queryKey: ['chat-browser-extension'],
    queryFn: findExtension,
    // Who has just installed it isn't invited again.
    staleTime: 0,
    enabled: !dismissed,
  });
  const isNewHere = chats.length <= chatsBeforeExtension;
  if (isNewHere || dismissed || hasExtension || !extensionInfo) return null;
  return (
    <ExtensionUpsellBanner
      extensionInfo={extensionInfo}
      onDismiss={() => void setDismissed(true)}
    />
  );
}

/** Our own windows can't see what the user's browser has. */
async function findExtension(): Promise<boolean> {
  const extensions = await getp('pelloc-browser-data').getVeskExtensionStatus();
  return extensions.some(({ isEnabled }) => isEnabled);
}
