import { atom, useAtom } from 'jotai';
import { useCallback, useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';

/** One list for the whole window. */
const agentsAtom = atom<readonly WorkflowAgent[]>([]);

/** The agents that the user and the team have built. */
export function useWorkflowAgents() {
  const [agents, setAgents] = useAtom(agentsAtom);
  const [isLoading, setIsLoading] = useState(true);
  useEffect(() => {
    const conversations = getp('conversation');
    const show = async () => setAgents(await conversations.getWorkflowAgents());
    show()
      // Colleagues and other machines may have changed them since, and a chat begins with what is known here.
      .then(() => conversations.loadApiWorkflowAgents())
      .then(show)
      .catch((error: unknown) => {
        reportLogOnlyError(ensureErrorObject(error), 'Failed to load workflow agents', {
          feature: 'omnibox',
        });
      })
      .finally(() => setIsLoading(false));
  }, [setAgents]);

  /** Fails when it is still there. */
  const deleteAgent = useCallback(
    async (agent: WorkflowAgent) => {
      await getp('conversation').deleteWorkflowAgent(agent);
      setAgents((all) => all.filter(({ id }) => id !== agent.id));
    },
    [setAgents],
  );
  /** Also saves changes of one that the cloud has already. */
  const createAgent = useCallback(
    async (agent: WorkflowAgent) => {
      const saved = await getp('conversation').saveWorkflowAgent(agent);
      setAgents((all) =>
        all.some(({ id }) => id === agent.id)
          ? all.map((it) => (it.id === agent.id ? saved : it))
          : [...all, saved],
      );
    },
    [setAgents],
  );
  return { agents, isLoading, deleteAgent, createAgent };
}

/** Undefined until it has arrived, and for agents that don't exist. */
export function useWorkflowAgent(id: string | undefined): Partial<WorkflowAgent> | undefined {
  const [agent, setAgent] = useState<Partial<WorkflowAgent>>();
  useEffect(() => {
    if (!id) return;
    let isCurrent = true;
    getp('conversation')
      .getWorkflowAgent(id)
      .then((found) => isCurrent && setAgent(found))
      .catch((error: unknown) => {
        reportLogOnlyError(ensureErrorObject(error), 'Failed to load a workflow agent', {
          feature: 'omnibox',
        });
      });
    return () => {
      isCurrent = false;
    };
  }, [id]);
  return agent?.id === id ? agent : undefined;
}

/** Begins a chat with an agent. */
export function useLaunchWorkflowAgent() {
  const navigate = useNavigate();
  return useCallback(
    ({ id, model }: Pick<WorkflowAgent, 'id' | 'model'>) => {
      const scenarioMeta = { type: 'workflow_agent', workflowAgentId: id, model };
      const state = createChatLaunchRequest('workflow_agent', { scenarioMeta });
      void navigate('/chat', { state });
    },
    [navigate],
  );
}
