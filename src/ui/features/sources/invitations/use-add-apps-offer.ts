import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import {
  getConnectionInfo,
  isNotBrowserExtensionConnection,
  useConnectors,
} from '#ui/features/connectors/entry.ts';
import { EscalatingDismissPolicy } from '#ui/page/onboarding/dismiss-policies.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';

/** Days. After each time that the user has put it away. */
const snoozes = [7, 30, 90];
const dayMs = 86_400_000;
const laterAndLater = new EscalatingDismissPolicy(
  (count) => (snoozes[Math.min(count, snoozes.length) - 1] ?? 0) * dayMs,
);

export interface AddAppsOffer {
  /** The user has no app of their own, and hasn't said that they want none. */
  isOffered: boolean;
  isLoading: boolean;
  dismiss: () => void;
}

/** Whether to invite the user to connect apps, wherever that is done. */
export function useAddAppsOffer(): AddAppsOffer {
  const { connections, hasFinishedInitialFetch } = useConnectors();
  const { dismissed, setDismissed } = useDismissableModule(
    'dismissedAddAppsUpsellInChat',
    laterAndLater,
  );
  const { data: isUnwanted = true } = useQuery({
    queryKey: ['chat-without-tips'],
    queryFn: hasNoTips,
    staleTime: 'static',
  });
  const hasOwnApp = connections.some(
    (connection) =>
      isNotBrowserExtensionConnection(connection) && !getConnectionInfo(connection).teamConnector,
  );
  return {
    isOffered: hasFinishedInitialFetch && !isUnwanted && !hasOwnApp && !dismissed,
    isLoading: !hasFinishedInitialFetch,
    dismiss: () => void setDismissed(true),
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
