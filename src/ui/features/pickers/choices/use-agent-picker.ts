/*
 * Joins the agents on offer, the stored choice and the handling of a new one for the agent menu.
 * The stored id comes from the page's query cache and a new choice is written there first, so
 * components that use the hook follow at once. An owner that passes onSelectAgent gets the id
 * instead, and then neither the cache nor the store is touched.
 */
import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { chatPreferences } from '#ui/features/chat/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useAgentOptions } from './agent-options.ts';
import { agentSelectionEvent } from './picker-events.ts';
import { useKeepChoice } from './use-keep-choice.ts';
import type { PickerReports } from './use-model-picker.ts';

export interface AgentPickerOptions extends PickerReports {
  /** Takes the choice in place of what is kept for all chats. */
  onSelectAgent?: ((id: string | undefined) => void) | undefined;
}

/** Who answers. */
export function useAgentPicker({
  actionSurfaceComponent,
  logComposeEvent,
  onSelectAgent,
}: AgentPickerOptions = {}) {
  const agents = useAgentOptions().agents.filter(({ id }) => id !== 'cowork');
  const { data: stored } = useQuery(chatPreferences.selectedAgent);
  const keepChoice = useKeepChoice();
  const isStaff = isEmployeeAccount(useAccount());
  const selectedAgent = stored ?? undefined;
  // A chosen experiment counts as a core agent, so it stays visible to accounts that aren't staff,
  // whose experimental list is empty.
  const coreAgents = agents.filter(({ id, condition }) => !condition || id === selectedAgent);
  return {
    agents,
    selectedAgent,
    selectedAgentInfo: agents.find(({ id }) => id === selectedAgent),
    coreAgents,
    experimentalAgents: isStaff ? agents.filter((agent) => !coreAgents.includes(agent)) : [],
    handleSelectAgent(id: string | undefined) {
      logComposeEvent?.(agentSelectionEvent({ agentId: id, actionSurfaceComponent }));
      if (onSelectAgent) {
        onSelectAgent(id);
        return;
      }
      // Null stands for the automatic choice, since the query cache doesn't take undefined as
      // data.
      void keepChoice<string | null>({
        queryKey: chatPreferences.selectedAgent.queryKey,
        value: id ?? null,
        save: () => getp('conversation').saveSelectedAgent(id),
        load: () => getp('conversation').loadSelectedAgent(),
      });
    },
  };
}
