/*
 * Turns an agent's address into a new chat by redirecting with navigation state. It first waits
 * for the list of form agents, because the id has to be found there before a chat is opened for
 * it.
 */
import { Navigate, useParams } from 'react-router';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { WritingSkeletonLoader } from '#ui/design/skeleton/writing-skeleton-loader.tsx';
import { chatRoute } from '#ui/features/chat/entry.ts';
import * as styles from '../agent-page.css.ts';
import { AgentNotFound } from '../looks/agent-not-found.tsx';
import { useFormAgents } from '../model/form-agents.ts';

/** "/chat/agent/:agentId": a new chat with an agent that was made in a form. */
export function AgentChatPage() {
  const { agentId = '' } = useParams();
  const { data, error, isLoading, refetch } = useFormAgents();
  if (isLoading) {
    return (
      <div className={styles.waiting} aria-busy>
        <WritingSkeletonLoader />
      </div>
    );
  }
  // Covers a failed load without data as well as an id that isn't in the list; retrying reloads
  // the list.
  if (!data?.some(({ id }) => id === agentId)) {
    return <AgentNotFound errors={[error]} onRetry={() => void refetch()} />;
  }
  const state: ChatNavigationState = {
    reset: true,
    conversationType: 'WorkflowAgent',
    scenarioMeta: { type: 'workflow_agent', workflowAgentId: agentId, model: 'default' },
  };
  // Replaces the history entry, so going back doesn't land here and redirect again.
  return <Navigate replace to={chatRoute} state={state} />;
}
