/*
 * Builds one Agents instance and hands it to the task desk, the event stream and the session,
 * event and folder routes, so that work begun through one of them is visible through the others.
 * The desk is opened while the part is being built, thus before anyone can call prepare.
 */
import { CodingAgent } from '#schemas/coding-agent.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { CloudState } from '../cloud-state.ts';
import { requestContextOf } from '../request-context.ts';
import { Agents } from './agents.ts';
import { eventRoutes, streamEvents } from './event-routes.ts';
import { folderRoutes } from './folder-routes.ts';
import { createTaskDesk } from './give-work.ts';
import { sessionRoutes } from './session-routes.ts';
import { openTaskDesk } from './task-desk.ts';

/** Agents at work in the team's folder. */
export function coworkPart(state: CloudState): CloudPart {
  const agents = new Agents(state);
  openTaskDesk(state.store, createTaskDesk(agents));
  return {
    prepare: () => agents.prepare(),
    close: () => agents.close(),
    services(router) {
      router.service(CodingAgent, {
        getSessionEventsStream: (request, context) =>
          streamEvents(request, agents, requestContextOf(context)),
      });
    },
    routes: {
      ...sessionRoutes(agents, state.scheduler),
      ...eventRoutes(agents),
      ...folderRoutes(agents),
    },
  };
}
