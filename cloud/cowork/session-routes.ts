/*
 * Answers the API calls on cowork sessions. Handlers look a session up among those of the
 * context's user, mostly through `openSession`, which throws before anything is changed; they then
 * save a changed copy or pass the id to the agents, the journal or the scheduler. `Sessions` is
 * built anew whenever it is needed, as its state lies in the store.
 */
import { record } from '#api/readers/fields.ts';
import type { Scheduler } from '../agents/schedules/scheduler.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { RequestContext } from '../request-context.ts';
import type { Agents } from './agents.ts';
import { changePermissions, permissionsOf } from './api-permissions.ts';
import { createSampleSessions } from './sample-sessions.ts';
import { type CoworkSession, Sessions, toRecord } from './sessions.ts';

/** The sessions themselves: who has which, where, and what they may do. */
export function sessionRoutes(agents: Agents, scheduler: Scheduler): RouteHandlers {
  return {
    codingAgentListSessions(_, context) {
      createSampleSessions(agents, context);
      return { sessions: sessionsOf(context).list().map(toRecord) };
    },

    codingAgentCreateSession({ havlund_path = '', agent_runtime, agent_model }, context) {
      createSampleSessions(agents, context);
      // '/' and a missing path both become '', the top, which needs no folder entry. For other
      // paths the entry's own `path_display` is saved instead of the spelling in the request.
      const folder = havlund_path === '/' ? '' : havlund_path;
      checkArgument(typeof folder === 'string', 'havlund_path must be a text');
      const entry = new CloudFiles(context.store).find(folder);
      checkArgument(!folder || entry?.['.tag'] === 'folder', 'There is no such folder');
      const session = sessionsOf(context).create(entry?.path_display ?? '', {
        ...(agent_runtime && { agent_runtime }),
        ...(agent_model && { agent_model }),
      });
      return { session: toRecord(session) };
    },

    codingAgentCloneSession({ session_id }, context) {
      // The old id has to be taken out: `create` spreads the details over its defaults, so an id
      // left in `rest` would replace the new UUID and the save would hit the original. All else
      // goes along, such as the title, checkpoints, allowed commands and token counts.
      const { session_id: original, ...rest } = openSession(session_id, context);
      const copy = sessionsOf(context).create(rest.havlund_path, rest);
      agents.journal.copy(original, copy.session_id);
      return { session: toRecord(copy) };
    },

    codingAgentUpdateSessionMetadata({ session_id, title }, context) {
      checkArgument(typeof title === 'string', 'title must be a text');
      const session = openSession(session_id, context);
      return { session: toRecord(sessionsOf(context).save({ ...session, title })) };
    },

    /** Deleting twice is no error: the first answer may have been lost. */
    codingAgentDeleteSession({ session_id }, context) {
      // `find` rather than `open`, since an unknown id gets the same empty answer as a successful
      // deletion.
      const session = sessionsOf(context).find(String(session_id));
      if (!session) return {};
      agents.forget(session.session_id);
      agents.journal.delete(session.session_id);
      sessionsOf(context).delete(session.session_id);
      // Schedules whose payload names this session go with it; those of other collections or
      // sessions stay.
      scheduler.deleteWhere(
        ({ collection, payload }) =>
          collection === 'cowork' && record(payload)?.session_id === session.session_id,
      );
      return {};
    },

    /** Agents are always ready here. */
    codingAgentResumeSession: ({ session_id }, context) => ({
      session: toRecord(openSession(session_id, context)),
    }),

    codingAgentCloseSession({ session_id }, context) {
      const session = openSession(session_id, context);
      agents.interrupt(session.session_id);
      return {};
    },

    /** Everybody sees the folders of the team. */
    codingAgentResolveAccess({ session_id }, context) {
      // Called only for its error when the user has no such session.
      openSession(session_id, context);
      return {};
    },

    codingAgentGetRestrictedApis: ({ session_id }, context) => ({
      providers: permissionsOf(openSession(session_id, context)),
    }),

    codingAgentUpdateRestrictedApis({ session_id, providers }, context) {
      checkArgument(Array.isArray(providers), 'providers must be a list');
      const session = openSession(session_id, context);
      const restrictedApis = changePermissions(session, providers);
      sessionsOf(context).save({ ...session, restrictedApis });
      return {};
    },
  };
}

/**
 * Throws `session_not_found` for an id that is no string, and for one that isn't among the
 * sessions of the context's user.
 */
export function openSession(id: unknown, context: RequestContext): CoworkSession {
  return sessionsOf(context).open(id);
}

function sessionsOf({ store, user }: RequestContext): Sessions {
  return new Sessions(store, user.accountId);
}
