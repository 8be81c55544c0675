import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';

/** Whoever changes one of them invalidates this key, which begins those of all their lists. */
export const workflowAgentsKey = ['workflow-agents'] as const;

/** Nothing tells of what colleagues and other machines change, and chats begin with what is known here. */
const whileListed = { staleTime: 0, refetchInterval: 60_000 };

/**
 * The agents that were made in a form: built-in ones, the user's and the company's.
 *
 * @param isListed for who begins chats with them. A form stays when its agent is deleted elsewhere.
 */
export function useFormAgents({ isListed = false } = {}) {
  return useQuery({
    queryKey: [...workflowAgentsKey, 'api'],
    queryFn: () => getp('conversation').loadApiWorkflowAgents(),
    ...(isListed && whileListed),
  });
}
