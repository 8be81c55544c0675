/*
 * Runs a version of an agent as a conversation and streams the answer while it grows. runAgent
 * checks role, version and run first, then hands the work to a job under the run's id, so that
 * further turns of a run meet the earlier one there. Within the job, answer reads the agent's
 * knowledge, passes on the new turn's messages, copies them to the conversation store now and
 * then, and at the end sets the status of the run.
 */
import { randomUUID } from 'node:crypto';
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import {
  AgenticAppExecutionAdapter,
  AgenticAppRunType,
  type RunAppRequest,
  type RunAppResponseSchema,
} from '#schemas/agentic-apps.ts';
import {
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  type ConversationsUserRequest,
  ConversationsUserRequestSchema,
} from '#schemas/conversation.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import { streamAnswer } from '../assistant/answer-stream.ts';
import { ConversationStore } from '../assistant/conversation-store.ts';
import { toName } from '../assistant/shared-messages.ts';
import { knownTimeZone } from '../calendar/known-time-zone.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { AgentDesk } from './agent-desk.ts';
import {
  contextOfRun,
  type StoredAgent,
  type StoredRun,
  type StoredVersion,
} from './agent-record.ts';
import type { Jobs } from './jobs.ts';
import { type Knowledge, readKnowledge, withKnowledge } from './read-knowledge.ts';
import { performTask } from './wishes/perform-task.ts';

type Response = MessageInitShape<typeof RunAppResponseSchema>;

/** Milliseconds between two copies of a growing answer. */
const savePaceMs = 250;

/** What a run is to do; the rest of a request has defaults. */
export type RunOrder = Pick<RunAppRequest, 'appId' | 'input'> & Partial<RunAppRequest>;

/**
 * Begins a run, or its next turn, which goes on when nobody listens. A turn that is still under way ends
 * with what it has said.
 *
 * @param scheduleId of the schedule that starts it.
 */
export function runAgent(
  order: RunOrder,
  context: RequestContext,
  jobs: Jobs,
  scheduleId?: string,
): AsyncIterable<Response> {
  // All up to the start of the job happens at once, so an order that is refused throws to the
  // caller and leaves no job behind.
  const desk = new AgentDesk(context);
  const agent = desk.open(order.appId, 'viewer');
  const version = findVersion(desk, agent, order);
  const run = openRun(order, { desk, version, context, scheduleId });
  const { user, team, accounts, channels, store, origin, headers, requestId } = context;
  return jobs.start(run.id, user.accountId, (signal) => {
    // The job's signal takes the place of the request's, so a client that leaves doesn't end the
    // run.
    const request = { origin, headers, requestId, signal };
    const own = { user, isSignedIn: true, team, accounts, channels, store, ...request };
    return answer(order, { agent, run, version }, own);
  });
}

async function* answer(
  order: RunOrder,
  { agent, run, version }: { agent: StoredAgent; run: StoredRun; version: StoredVersion },
  context: RequestContext,
): AsyncIterable<Response> {
  const desk = new AgentDesk(context);
  const knowledge = await readKnowledge(agent, context);
  const question = toQuestion(order, { knowledge, version, run }, knownTimeZone(context));
  const findAnswer = withKnowledge(performTask(version), knowledge);
  // These words in the question make the run fail, once part of an answer is out.
  const isToFail = /\bfail on purpose\b/i.test(question.userMessage?.text ?? '');
  let turnStart: number | undefined;
  let savedAt = 0;
  try {
    for await (const snapshot of streamAnswer(question, context, findAnswer)) {
      const messages = (snapshot.messages ?? []) as ConversationMessageProto[];
      // Snapshots hold the whole conversation, and the first ends with the new question. After two
      // earlier messages it has three, so the turn starts at index 2 and clients get only what
      // comes from there.
      turnStart ??= messages.length - 1;
      // Clients get every snapshot, the store only some: of snapshots at 300, 400, 500 and 600 ms,
      // the first and the last are copied.
      if (performance.now() - savedAt > savePaceMs) {
        saveCopy(run, messages, context);
        savedAt = performance.now();
      }
      const turn = { ...snapshot, messages: messages.slice(turnStart) };
      yield { runId: run.id, payload: { case: 'conversationsResponse', value: turn } };
      // The question itself stands at turnStart, so an answer exists only when there is a message
      // after it.
      const hasSaidSomething = messages.length > turnStart + 1;
      if (isToFail && hasSaidSomething) throw new CloudError('agent_overloaded', 503);
    }
    finish(desk, run, 'completed');
  } catch (error) {
    // The next turn has taken over, or the cloud is closing.
    if (!context.signal.aborted) finish(desk, run, 'failed');
    throw error;
  }
}

/** Deleted meanwhile, it stays away. */
function finish(desk: AgentDesk, { id }: StoredRun, status: StoredRun['status']): void {
  // The run is read again because it may have been deleted since it began; saving the old copy
  // would bring it back.
  const run = desk.findRun(id);
  if (run) desk.saveRun({ ...run, status });
}

/** Whoever comes back sees the answer grow. */
function saveCopy(
  { conversationId }: StoredRun,
  messages: readonly ConversationMessageProto[],
  context: RequestContext,
): void {
  const store = new ConversationStore(context);
  const stored = store.find(conversationId);
  if (!stored) return;
  const last = messages.at(-1)?.messageType;
  // Until the new answer begins, the last message is the question, and the earlier preview stays.
  const preview = last?.case === 'assistantMessage' ? last.value.text.slice(0, 200) : '';
  store.save({
    // Lists of runs name each by it.
    conversation: { ...stored.conversation, ...(preview && { preview }) },
    messages: messages.map((message) => toTaggedJson(ConversationMessageProtoSchema, message)),
  });
}

function findVersion(
  desk: AgentDesk,
  agent: StoredAgent,
  { runId, versionId }: RunOrder,
): StoredVersion {
  const isEditor = desk.roleIn(agent) !== 'viewer';
  // A run may be older than the version that its user may have now.
  const wantedId = runId && !isEditor ? undefined : versionId;
  // Without a wanted version the published one runs, and only editors fall back on a draft. A
  // viewer who goes on with a run of version 1 gets version 2 if that is published now; without a
  // run, asking for version 1 fails in openVersion.
  const id = wantedId || agent.publishedVersion || (isEditor ? agent.latestVersion : undefined);
  if (!id) throw new CloudError('app_has_no_version');
  const version = desk.openVersion(id, 'viewer');
  // The version may belong to another agent that the user can open, so the role alone doesn't
  // settle it.
  if (version.agentId !== agent.id) throw new CloudError('version_not_found', 404);
  return version;
}

function openRun(
  { runId, runType }: RunOrder,
  {
    desk,
    version,
    context,
    scheduleId,
  }: {
    desk: AgentDesk;
    version: StoredVersion;
    context: RequestContext;
    scheduleId: string | undefined;
  },
): StoredRun {
  if (runId) {
    const run = desk.findRun(runId);
    // This also catches a run that isn't found, as its agentId is then undefined. Runs of other
    // users aren't found either.
    if (run?.agentId !== version.agentId) throw new CloudError('run_not_found', 404);
    // The run keeps its id, conversation and versionId, even if another version answers this turn.
    return desk.saveRun({ ...run, status: 'running' });
  }
  const run: StoredRun = {
    id: randomUUID(),
    agentId: version.agentId,
    versionId: version.id,
    startedMs: Date.now(),
    conversationId: randomUUID(),
    isPreview: runType === AgenticAppRunType.PREVIEW,
    status: 'running',
    ...(scheduleId && { scheduleId }),
  };
  const now = new Date().toISOString();
  // The conversation must exist before the answer begins, since saveCopy gives up when it finds
  // none.
  new ConversationStore(context).save({
    conversation: {
      id: run.conversationId,
      title: desk.find(run.agentId)?.title ?? '',
      created_ts: now,
      updated_ts: now,
      client_context: contextOfRun(run),
    },
    messages: [],
  });
  return desk.saveRun(run);
}

function toQuestion(
  { input, executionAdapter, attachments = [] }: RunOrder,
  { knowledge, version, run }: { version: StoredVersion; run: StoredRun; knowledge: Knowledge },
  timezone: string,
): ConversationsUserRequest {
  // Without input the text stays empty and only the rephrased question carries the version's wish.
  // Knowledge is attached by name alone; its texts reach the answer through withKnowledge.
  return create(ConversationsUserRequestSchema, {
    conversationId: run.conversationId,
    clientContext: { timezone },
    // The other executor thinks in another way, which a comparison is to show.
    modelChoice: executionAdapter === AgenticAppExecutionAdapter.COWORK ? 'tide-small' : '',
    userMessage: {
      text: input,
      rephrased: input || version.wish,
      attachments: [...attachments, ...knowledge.documents.map(toName)],
    },
  });
}
