/*
 * Answers the API calls that create, read, change, publish and delete agents, and those that list
 * versions or change attached documents. Each handler makes an AgentDesk for the user of the
 * request; those that take an id open the agent or version with the role the call needs, which
 * throws if the user lacks it. What they store is turned into API records before it leaves. Jobs
 * and the scheduler are needed because deleting must also end building and drop schedules.
 */
import { randomUUID } from 'node:crypto';
import type { AgentAttachmentRecord } from '#api/records/agent.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { AgentDesk } from './agent-desk.ts';
import type { StoredAgent, StoredVersion } from './agent-record.ts';
import type { Jobs } from './jobs.ts';
import type { Scheduler } from './schedules/scheduler.ts';

/** The evaluation project that feedback on all agents goes to. */
const braintrust_project_name = 'built-agents';

/** The agents that users build, their versions and what they know. */
export function agentRoutes(jobs: Jobs, scheduler: Scheduler): RouteHandlers {
  return {
    contextEngineAgenticAppsListApps({ list_scope }, context) {
      const desk = new AgentDesk(context);
      const apps = desk.list(list_scope?.['.tag'] ?? 'own').map((agent) => desk.describe(agent));
      return { apps };
    },

    contextEngineAgenticAppsCreateApp({ title, summary, icon = '', color_index = 0 }, context) {
      const desk = new AgentDesk(context);
      const looks = { title, summary, icon, colorIndex: color_index };
      return { app: desk.describe(desk.create(looks)) };
    },

    contextEngineAgenticAppsGetApp({ app_id }, context) {
      const desk = new AgentDesk(context);
      const agent = desk.open(app_id, 'viewer');
      return {
        app: desk.describe(agent),
        conversation_id: `build-${app_id}`,
        braintrust_project_name,
      };
    },

    /** An empty text is a change, a field left out is none. */
    contextEngineAgenticAppsUpdateApp({ app_id, title, summary, icon, color_index }, context) {
      const desk = new AgentDesk(context);
      const agent = desk.open(app_id, 'editor');
      const changed = desk.save({
        ...agent,
        title: title ?? agent.title,
        summary: summary ?? agent.summary,
        icon: icon ?? agent.icon,
        colorIndex: color_index ?? agent.colorIndex,
        updatedMs: Date.now(),
      });
      return { app: desk.describe(changed) };
    },

    /** Deleting twice is no error: the first answer may have been lost. */
    async contextEngineAgenticAppsDeleteApp({ app_id }, context) {
      const desk = new AgentDesk(context);
      // This also answers for an agent in which the user has no role. Who can see it without
      // owning it gets 403 from the next line.
      if (!desk.find(app_id)) return {};
      const agent = desk.open(app_id, 'owner');
      // A building still under way could otherwise write records again after they were deleted.
      // The versions are looked up only after this wait, so one that was finished meanwhile goes
      // too.
      await jobs.stop(app_id);
      desk.delete(agent);
      // Others are told at the time at which it would have run.
      scheduler.deleteWhere(
        ({ payload, isPaused }, accountId) =>
          isAbout(payload, app_id) && (isPaused || accountId === context.user.accountId),
      );
      return {};
    },

    contextEngineAgenticAppsListAppVersions({ app_id }, context) {
      const desk = new AgentDesk(context);
      return { versions: desk.versions(desk.open(app_id, 'editor')).map(toVersionRecord) };
    },

    contextEngineAgenticAppsGetAppVersion({ version_id, debug }, context) {
      const desk = new AgentDesk(context);
      // A viewer gets this far only with the published version, as openVersion asks for an editor
      // for any other.
      const version = desk.openVersion(version_id, 'viewer');
      if (!debug) return { version: toVersionRecord(version) };
      // Who may only run it reads no instructions.
      desk.open(version.agentId, 'editor');
      // The instructions travel as JSON inside a text, so readers have to parse it and take
      // enriched_prompt.
      const system_prompt = JSON.stringify({ enriched_prompt: version.instructions });
      return { version: toVersionRecord(version), debug_info: { system_prompt } };
    },

    contextEngineAgenticAppsPublishAppVersion({ version_id }, context) {
      const desk = new AgentDesk(context);
      const { agentId } = desk.openVersion(version_id, 'editor');
      // The agent is opened as well because openVersion returns only the version, while publishing
      // is a change of the agent. An older version can be published too; latestVersion stays as it
      // is.
      const agent = desk.open(agentId, 'editor');
      const published = { ...agent, publishedVersion: version_id, updatedMs: Date.now() };
      return { app: desk.describe(desk.save(published)) };
    },

    contextEngineAgenticAppsGetBuildAppConversationHistory({ app_id }, context) {
      const desk = new AgentDesk(context);
      return {
        conversation_id: `build-${app_id}`,
        messages: desk.buildMessages(desk.open(app_id, 'editor')),
        is_building: jobs.isRunning(app_id),
        braintrust_project_name,
      };
    },

    contextEngineAgenticAppsUpdateAppAttachment({ app_id, attachments_change }, context) {
      const desk = new AgentDesk(context);
      const agent = desk.open(app_id, 'editor');
      // The new list goes into the agent and the answer's state, the rest only tells the client
      // what was changed.
      const { attachments, ...changes } = changeAttachments(agent, {
        toAdd: attachments_change.attachments_to_add?.attachments ?? [],
        toRemove: attachments_change.attachments_to_remove?.attachment_ids ?? [],
      });
      desk.save({ ...agent, attachments, updatedMs: Date.now() });
      return { ...changes, updated: [], attachment_state: { attachments } };
    },
  };
}

/** Of documents without an address or id nothing can be read, and none is known twice. */
export function changeAttachments(
  { attachments }: StoredAgent,
  {
    toAdd,
    toRemove,
  }: { toAdd: Omit<AgentAttachmentRecord, 'attachment_id'>[]; toRemove: string[] },
) {
  // Removal comes first, so a document that is removed and added in one request isn't taken for
  // known, and comes back under a new id.
  const kept = attachments.filter(({ attachment_id: id = '' }) => !toRemove.includes(id));
  // The uuid identifies a document, and its url only if it has no uuid.
  const known = new Set(kept.map(({ document }) => document?.uuid || document?.url));
  const added = toAdd
    .filter(({ document }) => document?.uuid || document?.url)
    .filter(({ document }) => !known.has(document?.uuid || document?.url))
    .map((attachment) => ({ ...attachment, attachment_id: randomUUID() }));
  // Only a document with neither uuid nor url is reported here. One that the agent already has is
  // left out without an error, and so is an entry without any document.
  const errored = toAdd.flatMap(({ document }) =>
    document && !document.uuid && !document.url ? document : [],
  );
  // Ids that the agent doesn't have are missing from the answer, since it goes by the attachments
  // that were there.
  const isRemoved = ({ attachment_id: id = '' }: AgentAttachmentRecord) => toRemove.includes(id);
  return {
    added,
    removed_attachment_ids: attachments.filter(isRemoved).map(({ attachment_id: id = '' }) => id),
    errored_documents: errored,
    attachments: [...kept, ...added],
  };
}

/**
 * Instructions and wish are left out on purpose of access: viewers get this record too.
 */
function toVersionRecord({ id, agentId, number, createdMs }: StoredVersion) {
  return { version_id: id, app_id: agentId, version_number: number, created_at_ms: createdMs };
}

/**
 * The id may stand under any name, but only at the top level of the payload.
 */
function isAbout(payload: unknown, agentId: string): boolean {
  return (
    typeof payload === 'object' && payload !== null && Object.values(payload).includes(agentId)
  );
}
