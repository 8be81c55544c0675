import type { HandlerContext } from '@connectrpc/connect';
import { AgenticApps, type BuildAppRequest } from '#schemas/agentic-apps.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { CloudState } from '../cloud-state.ts';
import { taskDeskOf } from '../cowork/task-desk.ts';
import { type RequestContext, requestContextOf } from '../request-context.ts';
import { htmlPage } from '../server/html-page.ts';
import { pageLanguage } from '../server/page-language.ts';
import { AgentDesk } from './agent-desk.ts';
import { agentRoutes } from './agent-routes.ts';
import { runAgent } from './agent-runs.ts';
import { buildAgent } from './build-agent.ts';
import { Jobs } from './jobs.ts';
import { runRoutes } from './run-routes.ts';
import { createSampleAgents } from './sample-agents.ts';
import { scheduleRoutes } from './schedules/schedule-routes.ts';
import { tellLostAgent } from './schedules/tell-lost-agent.ts';
import { agentSharingRoutes } from './sharing-routes.ts';

/** The agents that users build by talking, their runs, and what starts by itself. */
export function agentsPart({ store, accounts, scheduler }: CloudState): CloudPart {
  const jobs = new Jobs();
  scheduler.onDue('agentic_apps', (payload, context, scheduleId) => {
    const { app_id: appId, input } = readFields(payload);
    const desk = new AgentDesk(context);
    const agent = desk.find(appId);
    if (!agent) {
      tellLostAgent({ appId, input }, context, scheduleId);
      // Who gets the agent back finds the schedule, and can turn it on.
      if (desk.exists(appId)) scheduler.change(context, scheduleId, { isPaused: true });
      else scheduler.delete(context.user.accountId, scheduleId);
      return;
    }
    // A draft runs only when somebody looks on.
    if (!agent.publishedVersion) return;
    runAgent({ appId, input }, context, jobs, scheduleId);
  });
  scheduler.onDue('cowork', (payload, context) => {
    const { session_id: sessionId, user_message: text } = readFields(payload);
    taskDeskOf(context).prompt(sessionId, text, context);
  });

  return {
    prepare() {
      createSampleAgents(store);
      for (const user of accounts.users) {
        const desk = new AgentDesk({ store, user });
        // Nobody goes on with what was under way when the cloud ended.
        for (const run of desk.runs()) {
          if (run.status === 'running') desk.saveRun({ ...run, status: 'failed' });
        }
      }
      scheduler.prepare();
    },
    close() {
      scheduler.close();
      jobs.close();
    },
    services(router) {
      router.service(AgenticApps, {
        buildApp: (request, context) => build(request, requestContextOf(context)),
        runApp: (request, context: HandlerContext) =>
          runAgent(request, requestContextOf(context), jobs),
      });
    },
    pages: {
      /** Where the copied link of an agent leads. Who has the link needn't be somebody who may use it. */
      '/agents/': ({ headers }) => {
        const { code, say } = pageLanguage(headers.get('accept-language') ?? '');
        const title = say('An agent');
        const text = say('Vesk has it under “Agents”, if it is shared with you.');
        return htmlPage(title, `<h1>${title}</h1><p>${text}</p>`, '', 200, code);
      },
    },
    routes: {
      ...agentRoutes(jobs, scheduler),
      ...agentSharingRoutes,
      ...runRoutes(jobs),
      ...scheduleRoutes(scheduler),
    },
  };

  function build(request: BuildAppRequest, context: RequestContext) {
    new AgentDesk(context).open(request.appId, 'editor');
    const { user, team, channels, origin, headers, requestId } = context;
    // Asked again, a wish takes the place of the first try. Another one, from a second machine, waits for it.
    const wish = JSON.stringify([user.accountId, request.input]);
    return jobs.start(request.appId, wish, (signal) => {
      const own = { user, isSignedIn: true, team, accounts, channels, store };
      return buildAgent(request, scheduler, { ...own, origin, headers, requestId, signal });
    });
  }
}

function readFields(
  payload: unknown,
): Record<string, string> & Record<'app_id' | 'input' | 'session_id' | 'user_message', string> {
  const fields = typeof payload === 'object' && payload ? Object.entries(payload) : [];
  const texts = fields.map(([name, value]) => [name, String(value)]);
  return { app_id: '', input: '', session_id: '', user_message: '', ...Object.fromEntries(texts) };
}
