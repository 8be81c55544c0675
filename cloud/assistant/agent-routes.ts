/*
 * Keeps the agents that users make as records of the calling user's account. Every handler reaches
 * them through agentsOf, which binds the store to that account, so an id from another account is
 * simply not found. Get and update go through open, which turns a missing record into a 404, and
 * create and update end in save, which hands back the record as the store returns it.
 */
import { randomUUID } from 'node:crypto';
import type { AgenticAppRecord } from '#api/records/agent.ts';
import { CloudError } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { fullNameOf } from '../sample-team.ts';

/** The agents that users make: how they look, and who made them. */
export const agentRoutes: RouteHandlers = {
  contextEngineAgenticAppsCreateApp({ title, summary, icon, color_index }, context) {
    const { user } = context;
    // Read once, so that a new agent has equal times of creation and change.
    const nowMs = Date.now();
    const app = {
      app_id: randomUUID(),
      title,
      summary,
      icon: icon ?? '',
      color_index: color_index ?? 0,
      created_by: { display_name: fullNameOf(user), email: user.email },
      created_at_ms: nowMs,
      updated_at_ms: nowMs,
    };
    return { app: save(app, context) };
  },

  contextEngineAgenticAppsListApps: (_, context) => ({
    apps: agentsOf(context)
      .list()
      .map(({ value }) => value)
      .reverse(),
  }),

  contextEngineAgenticAppsGetApp: ({ app_id }, context) => ({ app: open(app_id, context) }),

  /** An empty text is a change, a field left out is none. */
  contextEngineAgenticAppsUpdateApp({ app_id, title, summary, icon, color_index }, context) {
    const app = open(app_id, context);
    // Only null and undefined fall back to the old value, so a color_index of 0 replaces a 3. The
    // spread keeps the id, the creator and the time of creation, which a request can't change.
    const changed = {
      ...app,
      title: title ?? app.title,
      summary: summary ?? app.summary,
      icon: icon ?? app.icon,
      color_index: color_index ?? app.color_index,
      updated_at_ms: Date.now(),
    };
    return { app: save(changed, context) };
  },

  /** Deleting twice is no error: the first answer may have been lost. */
  contextEngineAgenticAppsDeleteApp({ app_id }, context) {
    agentsOf(context).delete(app_id);
    return {};
  },
};

function agentsOf({ store, user }: RequestContext) {
  return store.records<AgenticAppRecord & { app_id: string }>('agent', user.accountId);
}

function open(id: string, context: RequestContext) {
  const agent = agentsOf(context).get(id);
  if (!agent) throw new CloudError('app_not_found', 404);
  return agent.value;
}

function save(agent: AgenticAppRecord & { app_id: string }, context: RequestContext) {
  return agentsOf(context).put(agent.app_id, agent).value;
}
