import { useQuery } from '@tanstack/react-query';
import type { Conversation } from '#chat-model/conversation.ts';
import { getp } from '#mesh/services.ts';
import { getFirstLoginTime } from '#runtime/service-clients/onboarding.ts';
import {
  getConnectionInfo,
  isNotBrowserExtensionConnection,
  useConnectors,
} from '#ui/features/connectors/entry.ts';
import { EscalatingDismissPolicy } from '#ui/page/onboarding/dismiss-policies.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';
import { useConversationList } from '../client/conversation-list.ts';

const dayMs = 86_400_000;
/** Days. After each time that the user has put it away. */
const snoozes = [7, 30, 90];
const laterAndLater = new EscalatingDismissPolicy(
  (count) => (snoozes[Math.min(count, snoozes.length) - 1] ?? 0) * dayMs,
);

/** Who has had so many chats, or so many days, knows the product well enough to want more of it. */
const enoughChats = 5;
const enoughDays = 7;

/** Whether to invite the user to connect apps: those who have none get poorer answers. */
export function useAddAppsUpsell(
  conversation: Conversation | undefined,
  isForNewUser = false,
): {
  showAddAppsUpsell: boolean;
  isLoading: boolean;
  onDismiss: () => void;
} {
  const { connections, hasFinishedInitialFetch } = useConnectors();
  const { filteredConversationList: chats } = useConversationList();
  const { dismissed, setDismissed } = useDismissableModule(
    'dismissedAddAppsUpsellInChat',
    laterAndLater,
  );
  const { data: isUnwanted = true } = useQuery({
    queryKey: ['chat-without-tips'],
    queryFn: hasNoTips,
    staleTime: 'static',
  });
  const { data: firstUse = 0 } = useQuery({
    queryKey: ['chat-first-use'],
    queryFn: () =>
      getFirstLoginTime().then(
        (time) => time ?? 0,
        () => 0,
      ),
    staleTime: 'static',
  });
  const hasOwnApp = connections.some(
    (connection) =>
      isNotBrowserExtensionConnection(connection) && !getConnectionInfo(connection).teamConnector,
  );
  const isAtHome =
    isForNewUser ||
    (chats?.length ?? 0) >= enoughChats ||
    (firstUse > 0 && Date.now() - firstUse > enoughDays * dayMs);
  const hasAnswer =
    Boolean(conversation?.serverConversationId) &&
    conversation?.messages.some(({ messageType }) => messageType.case === 'assistantMessage');
  const isShown =
    hasFinishedInitialFetch && !isUnwanted && !hasOwnApp && isAtHome && hasAnswer && !dismissed;
  return {
    showAddAppsUpsell: Boolean(isShown),
    isLoading: !hasFinishedInitialFetch,
    onDismiss: () => {
      if (isShown) void setDismissed(true);
    },
  };
}

/** Some users have switched off all tips. */
async function hasNoTips(): Promise<boolean> {
  try {
    return !(await getp('settings').get('enableTips'));
  } catch {
    return false;
  }
}
