import { useQuery } from '@tanstack/react-query';
import { getDefaultStore } from 'jotai';
import { useEffect } from 'react';
import { useLocation, useNavigate, useSearchParams } from 'react-router';
import { readAgentRun } from '#chat-model/agent-run-context.ts';
import { getp } from '#mesh/services.ts';
import type { AgenticAppRun } from '#services/agentic-apps/contract.ts';
import { useConversation } from '#ui/features/chat/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { agentRunPath, invalidateAgentRuns } from '../model/agent-runs.ts';
import { findUnheardQuestion } from './find-unheard-question.ts';
import { isAnsweredHere } from './post-to-run.ts';
import { intendedRunAtom } from './run-of-chat.ts';

const chatKey = (appId: string, run: string) => ['agentRunChat', appId, run] as const;

/** The id of the chat that holds the run of the address, or that is to hold a new one. */
export function useRunChat(appId: string) {
  const [parameters] = useSearchParams();
  const { key } = useLocation();
  const runId = parameters.get('runId') ?? '';
  return useQuery({
    // Each visit without a run is for another one.
    queryKey: chatKey(appId, runId || `new ${key}`),
    queryFn: () => (runId ? findChat(runId) : beginChat(appId)),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    retry: false,
  });
}

/** By agent: the last chat for a new run. What was typed there and not sent is found again. */
const newChats = new Map<string, string>();

async function beginChat(appId: string): Promise<string> {
  const service = getp('conversation');
  const last = newChats.get(appId) ?? (await findUnheardQuestion(appId));
  if (last && !readAgentRun((await service.getConversation(last)).clientContext)?.runId)
    return last;
  const { id } = await service.createNewConversation();
  getDefaultStore().set(intendedRunAtom(id), { appId });
  newChats.set(appId, id);
  return id;
}

async function findChat(runId: string): Promise<string> {
  const { conversationId } = await getp('agentic-apps').getAppRun(runId);
  if (!conversationId) throw new Error('The run has no conversation');
  return (await getp('conversation').getConversationByServerId(conversationId)).id;
}

/** A run that has begun gets an address, under which a reload and the way back find it. */
export function useRunAddress(appId: string, conversationId: string): void {
  const navigate = useNavigate();
  const [parameters] = useSearchParams();
  const shownRunId = parameters.get('runId');
  const { conversation } = useConversation(conversationId);
  const { runId } = readAgentRun(conversation?.clientContext) ?? {};
  useEffect(() => {
    if (!runId || shownRunId) return;
    queryClient.setQueryData(chatKey(appId, runId), conversationId);
    void navigate(agentRunPath(appId, runId), { replace: true });
  }, [appId, conversationId, navigate, runId, shownRunId]);
}

/** Milliseconds. */
const lookPaceMs = 1000;

/**
 * How a run fares that the cloud carries out without this window, such as after a reload or by a schedule. The chat
 * gets what the cloud has of it until it ends. Undefined for what was asked here.
 */
export function useRunElsewhere(
  appId: string,
  conversationId: string,
): AgenticAppRun['status'] | undefined {
  const [parameters] = useSearchParams();
  const runId = parameters.get('runId') ?? '';
  const isElsewhere = () => !isAnsweredHere(conversationId);
  const { data: status } = useQuery({
    queryKey: ['agentRunStatus', runId],
    async queryFn() {
      const run = await getp('agentic-apps').getAppRun(runId);
      // The chat is read once more after the end, for what came last.
      if (isElsewhere()) await getp('conversation').refreshConversation(conversationId);
      return run.status;
    },
    enabled: runId !== '' && isElsewhere(),
    staleTime: 0,
    refetchInterval: ({ state }) => state.data === 'running' && isElsewhere() && lookPaceMs,
  });
  const isGrowing = status === 'running' && isElsewhere();
  useEffect(() => {
    if (isGrowing) return () => void invalidateAgentRuns(queryClient, appId);
    return undefined;
  }, [isGrowing, appId]);
  return isElsewhere() ? status : undefined;
}
