/*
 * Merges the agents of two queries into one kind of card, grouped by whose they are, and deletes
 * an agent by the way that fits its kind. The queries load and fail apart from each other, so the
 * cards of one can show while the other is still missing. Deletion runs only after the user has
 * agreed.
 */
import { useQueryClient } from '@tanstack/react-query';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useDeleteAgenticApp } from '../model/agent-changes.ts';
import { useAgenticApps } from '../model/agent-queries.ts';
import { useFormAgents, workflowAgentsKey } from '../model/form-agents.ts';
import { type AgentStudioCard, agenticAppToCard, legacyAgentToCard } from './studio-card.ts';

const log = tagged('agent-studio');

export interface StudioCards {
  own: AgentStudioCard[];
  shared: AgentStudioCard[];
  company: AgentStudioCard[];
  isLoading: boolean;
  /** Some agents, or all, couldn't be loaded. */
  isIncomplete: boolean;
  retry: () => void;
}

/** All agents that the user may run, by whose they are. */
export function useStudioCards(): StudioCards {
  const email = useAccount()?.email;
  const built = useAgenticApps();
  const filledIn = useFormAgents({ isListed: true });
  // While a query loads, or when it has failed without data, its share is empty.
  const apps = built.data ?? [];
  const legacy = (filledIn.data ?? []).map(legacyAgentToCard);
  // Without the check for an email, a missing account would match agents whose creator is unknown,
  // as both are undefined. Those agents go to the company's instead.
  const isOwn = (card: AgentStudioCard) => Boolean(email) && card.ownerEmail === email;
  const cardsIn = (scope: string) =>
    apps.filter(({ listScope }) => listScope === scope).map(agenticAppToCard);
  return {
    own: [...cardsIn('own'), ...legacy.filter(isOwn)],
    shared: cardsIn('shared'),
    company: [...cardsIn('company'), ...legacy.filter((card) => !isOwn(card))],
    isLoading: built.isLoading || filledIn.isLoading,
    isIncomplete: isMissing(built) || isMissing(filledIn),
    retry() {
      void built.refetch();
      void filledIn.refetch();
    },
  };
}

/** What was known before still shows. */
function isMissing({ isError, data }: { isError: boolean; data: unknown }): boolean {
  // A failed refetch leaves the earlier `data` in place, so that only a query with nothing to show
  // counts here.
  return isError && data === undefined;
}

/** Asks the user first. A failure is told, and the card stays. */
export function useDeleteCard(): (card: AgentStudioCard) => void {
  const client = useQueryClient();
  const { mutateAsync: deleteApp } = useDeleteAgenticApp();
  // Handles its own errors, so the caller can drop the promise without an unhandled rejection.
  const remove = async ({ id, legacyAgent }: AgentStudioCard) => {
    try {
      // The presence of `legacyAgent` decides: its service takes the whole agent, while an app is
      // deleted by its id.
      if (legacyAgent) {
        await getp('conversation').deleteWorkflowAgent(legacyAgent);
        // Marks the list of form agents as stale so that it loads again; otherwise the deleted
        // card could stay on show.
        await client.invalidateQueries({ queryKey: workflowAgentsKey });
      } else await deleteApp(id);
    } catch (error) {
      log.errorLocal('Failed to delete an agent', error);
      showSnackbar({ title: t('apps_v3_delete_error') });
    }
  };
  return (card) =>
    askBeforeDeletion(
      {
        title: t('apps_v3_delete_app_title'),
        description: t('apps_v3_delete_app_confirm', { name: card.name }),
      },
      () => void remove(card),
    );
}
