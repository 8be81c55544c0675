/*
 * Lists, shows and deletes the runs of agents. Each handler makes an AgentDesk for the request's
 * context and reads the runs from it; toPage cuts lists into pages, and describe joins a run with
 * its conversation to form the record that clients get. Jobs is needed only for deleting, as a run
 * may still be at work.
 */
import type { AgenticAppRunRecord } from '#api/records/agent.ts';
import { ConversationStore } from '../assistant/conversation-store.ts';
import { sayTo } from '../assistant/languages/translate.ts';
import { CloudError } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { pageOf } from '../server/page-of.ts';
import { AgentDesk } from './agent-desk.ts';
import type { StoredRun } from './agent-record.ts';
import type { Jobs } from './jobs.ts';

const runsPerPage = 50;

/** What the user has let agents do. */
export function runRoutes(jobs: Jobs): RouteHandlers {
  return {
    contextEngineAgenticAppsListAppRuns: ({ app_id, cursor }, context) =>
      toPage(
        new AgentDesk(context).runs().filter(({ agentId }) => agentId === app_id),
        cursor,
        context,
      ),

    contextEngineAgenticAppsListRuns: ({ cursor }, context) =>
      toPage(new AgentDesk(context).runs(), cursor, context),

    contextEngineAgenticAppsGetAppRun({ run_id }, context) {
      const run = new AgentDesk(context).findRun(run_id);
      if (!run) throw new CloudError('run_not_found', 404);
      return { run: describe(run, context) };
    },

    /** Deleting twice is no error: the first answer may have been lost. */
    async contextEngineAgenticAppsDeleteAppRun({ run_id }, context) {
      const desk = new AgentDesk(context);
      const run = desk.findRun(run_id);
      if (!run) return {};
      // This waits until the job is over, so that it cannot write to a conversation or run that is
      // already deleted. The run itself goes last: if deleting the conversation fails, a second
      // call still finds the run and can try again.
      await jobs.stop(run_id);
      new ConversationStore(context).delete([run.conversationId]);
      desk.deleteRun(run_id);
      return {};
    },
  };
}

function toPage(runs: readonly StoredRun[], cursor: string | undefined, context: RequestContext) {
  // Previews are dropped before the cut, so they take no places on a page. They are missing from
  // lists only: asking for a run by its id also finds a preview.
  const listed = runs.filter(({ isPreview }) => !isPreview);
  const { page, next } = pageOf(listed, cursor, runsPerPage);
  // Described after the cut, so conversations are looked up for the runs of this page alone.
  return { runs: page.map((run) => describe(run, context)), cursor: next };
}

function describe(run: StoredRun, context: RequestContext): AgenticAppRunRecord {
  // The conversation may be gone while its run is still there; the preview is then empty.
  const stored = new ConversationStore(context).find(run.conversationId);
  // A run waits when its last message is the assistant's and has at least one tool call. An empty
  // list of calls does not count.
  const last = stored?.messages.at(-1)?.message_type;
  // Nobody may have been there when a schedule has started it.
  const isWaiting = last?.['.tag'] === 'assistant_message' && last.tool_calls?.length;
  return {
    app_id: run.agentId,
    run_id: run.id,
    version_id: run.versionId,
    schedule_id: run.scheduleId ?? '',
    started_at_ms: run.startedMs,
    conversation_preview: isWaiting
      ? sayTo(context.user, 'It waits for your answer before it goes on.')
      : (stored?.conversation.preview ?? ''),
    conversation_id: run.conversationId,
    status: { '.tag': run.status },
  };
}
