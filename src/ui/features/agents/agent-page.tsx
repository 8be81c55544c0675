/*
 * Picks the screen that belongs to an agent's address. Without an id, or with `create`, a new
 * agent is begun, in the form when the query has `form`. Any other id is looked up among both the
 * form agents and the agentic apps, and a match among the form agents decides first. What follows
 * is an editor, a redirect to where the agent is run, a skeleton or the notice that it wasn't
 * found.
 */
import { useState } from 'react';
import { Navigate, useLocation, useParams } from 'react-router';
import { WritingSkeletonLoader } from '#ui/design/skeleton/writing-skeleton-loader.tsx';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './agent-page.css.ts';
import { parseBuilderInitialState } from './builder/builder-initial-state.ts';
import { AgentBuilder } from './builder/builder-page.tsx';
import { WorkflowAgentPage } from './form/workflow-agent-page.tsx';
import { AgentNotFound } from './looks/agent-not-found.tsx';
import { useAgenticApp } from './model/agent-queries.ts';
import { agentRunPath } from './model/agent-runs.ts';
import { useFormAgents } from './model/form-agents.ts';
import { isRefused } from './model/is-refused.ts';
import { NewAgentPage } from './new-agent/new-agent-page.tsx';

/** "/agents/create" and "/agents/:agentId": an agent is made and changed in the way in which it was begun. */
export function AgentPage() {
  const { agentId = 'create' } = useParams();
  const { search } = useLocation();
  return (
    <ComposeAnalyticsContextProvider>
      {agentId !== 'create' ? (
        <KnownAgent key={agentId} agentId={agentId} />
      ) : new URLSearchParams(search).has('form') ? (
        <WorkflowAgentPage />
      ) : (
        <NewAgentPage />
      )}
    </ComposeAnalyticsContextProvider>
  );
}

/**
 * The order of the returns matters: each one relies on the cases before it being settled.
 * `AgentPage` gives this component the id as its key, so `isUsed` starts at false again for
 * another agent.
 */
function KnownAgent({ agentId }: { agentId: string }) {
  const { state } = useLocation();
  const built = useAgenticApp(agentId);
  const filledIn = useFormAgents();
  const email = useAccount()?.email;
  /** Something was done in the builder: a wish or a text that stands only there. */
  const [isUsed, setIsUsed] = useState(false);
  const inForm = filledIn.data?.find(({ id }) => id === agentId);
  if (inForm) {
    // Agents of others can only be talked to.
    if (inForm.createdBy.email === email) return <WorkflowAgentPage agentId={agentId} />;
    // With `replace` the Back button skips this address, which would only redirect again.
    return <Navigate replace to={`/chat/agent/${encodeURIComponent(agentId)}`} />;
  }
  const isGone = isRefused(built.error);
  const mayOnlyRun = built.data?.ownPermission === 'use';
  // What is known from before may be older than the right to change it.
  if (mayOnlyRun && !built.isFetching && !isUsed)
    return <Navigate replace to={agentRunPath(agentId)} />;
  const mayChange = !isGone && !mayOnlyRun;
  // After `isUsed` a lost right no longer closes the builder: it stays open but locked, as long as
  // there is data.
  if (built.data && (mayChange || isUsed)) {
    const { modifyRunSnapshot } = parseBuilderInitialState(state);
    return (
      <AgentBuilder
        app={built.data}
        snapshot={modifyRunSnapshot}
        isLocked={!mayChange}
        onUse={() => setIsUsed(true)}
      />
    );
  }
  // `mayOnlyRun` gets this far only during a fetch, whose answer may still bring the right to
  // change.
  if (built.isLoading || filledIn.isLoading || mayOnlyRun) {
    return (
      <div className={styles.waiting} aria-busy>
        <WritingSkeletonLoader />
      </div>
    );
  }
  return (
    <AgentNotFound
      errors={[built.error, filledIn.error]}
      onRetry={() => void Promise.all([built.refetch(), filledIn.refetch()])}
    />
  );
}
