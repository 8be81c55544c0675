import { useQuery } from '@tanstack/react-query';
import type { Conversation } from '#chat-model/conversation.ts';
import { getFirstLoginTime } from '#runtime/service-clients/onboarding.ts';
import { useAddAppsOffer } from '#ui/features/sources/entry.ts';
import { useConversationList } from '../client/conversation-list.ts';

/** Who has had so many chats, or so many days, knows the product well enough to want more of it. */
const enoughChats = 5;
const enoughTimeMs = 7 * 86_400_000;

/** Whether to invite the user to connect apps: those who have none get poorer answers. */
export function useAddAppsUpsell(
  conversation: Conversation | undefined,
  isForNewUser = false,
): {
  showAddAppsUpsell: boolean;
  isLoading: boolean;
  onDismiss: () => void;
} {
  const { isOffered, isLoading, dismiss } = useAddAppsOffer();
  const { filteredConversationList: chats } = useConversationList();
  const { data: firstUse = 0 } = useQuery({
    queryKey: ['chat-first-use'],
    queryFn: () =>
      getFirstLoginTime().then(
        (time) => time ?? 0,
        () => 0,
      ),
    staleTime: 'static',
  });
  const isAtHome =
    isForNewUser ||
    (chats?.length ?? 0) >= enoughChats ||
    (firstUse > 0 && Date.now() - firstUse > enoughTimeMs);
  const hasAnswer =
    Boolean(conversation?.serverConversationId) &&
    conversation?.messages.some(({ messageType }) => messageType.case === 'assistantMessage');
  const showAddAppsUpsell = Boolean(isOffered && isAtHome && hasAnswer);
  return {
    showAddAppsUpsell,
    isLoading,
    onDismiss: () => {
      if (showAddAppsUpsell) dismiss();
    },
  };
}
