import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';

/** Whoever changes one of them invalidates this key, which begins those of all their lists. */
export const workflowAgentsKey = ['workflow-agents'] as const;

/** The agents that were made in a form: built-in ones, the user's and the company's. */
export function useFormAgents() {
  return useQuery({
    queryKey: [...workflowAgentsKey, 'api'],
    queryFn: () => getp('conversation').loadApiWorkflowAgents(),
  });
}
