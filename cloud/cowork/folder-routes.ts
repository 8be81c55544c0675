/*
 * Answers what clients ask about the folders of sessions: whether content is shared, what could be
 * done there, what a session has changed, and a restore to an earlier time. Requests about a
 * session go through `openSession` before anything of it is read or changed. A restore gives no
 * outcome in its own answer; that is read later from the journal. Changes come in pages, and the
 * cursor holds the whole query, so nothing has to be remembered between two pages.
 */
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { hasSharedContent } from '../files/folder-sharing.ts';
import type { RequestContext } from '../request-context.ts';
import { agentWords } from './agent-words.ts';
import type { Agents } from './agents.ts';
import { revisionAt, summarizeChanges } from './checkpoints.ts';
import { openSession } from './session-routes.ts';

const changesPerPage = 100;

/** What sessions do to their folders, and what they could do there. */
export function folderRoutes(agents: Agents): RouteHandlers {
  return {
    codingAgentGetFolderMetadataBatch({ paths }, { store }) {
      checkArgument(Array.isArray(paths), 'paths must be a list');
      return {
        results: paths.map((path) => ({
          may_have_shared_content: hasSharedContent(store, String(path)),
        })),
      };
    },

    codingAgentGetFolderSuggestionChips({ path }, { user, store }) {
      const { suggestions } = agentWords(user.locale);
      // A missing or empty path isn't looked up and gets all suggestions. A path where `list`
      // finds nothing counts as empty.
      const isEmpty = path && !new CloudFiles(store).list(path)?.length;
      // There is nothing to sum up or to tidy up yet.
      return { chips: isEmpty ? suggestions.slice(-1) : [...suggestions] };
    },

    codingAgentControl({ session_id, control }, context) {
      const session = openSession(session_id, context);
      checkArgument(control?.['.tag'] === 'restore', 'control must be "restore"');
      checkArgument(control.timestamp_us >= 0, 'timestamp_us must be a time');
      // Has to stand before the restore, which changes the same folder as a running turn.
      if (agents.isAtWork(session.session_id)) throw new CloudError('session_is_at_work');
      agents.restore(session, control.timestamp_us, context);
      return {};
    },

    /** The last status that the journal tells of a restore. */
    codingAgentGetRestoreStatus({ session_id }, context) {
      const { session_id: id } = openSession(session_id, context);
      const { events } = agents.journal.read(id, 0n, 10_000, { type: 'restoration_event' });
      // Without any such event `{}` is parsed, which has no status, and the answer is the unknown
      // one.
      const { status }: { status?: unknown } = JSON.parse(events.at(-1)?.event?.message ?? '{}');
      return { status: status ?? { '.tag': 'unknown_restoration_status' } };
    },

    codingAgentListSessionFolderChanges({ session_id, ...times }, context) {
      const { session_id: id } = openSession(session_id, context);
      return changesFrom({ id, ...times, start: 0 }, context);
    },
    codingAgentListSessionFolderChangesContinue: ({ cursor }, context) =>
      changesFrom(readCursor(cursor), context),
  };
}

interface ChangesCursor {
  id: string;
  start_timestamp_us: number;
  end_timestamp_us: number;
  /** How many changes the caller has. */
  start: number;
}

function changesFrom(place: ChangesCursor, context: RequestContext) {
  const { id, start_timestamp_us, end_timestamp_us, start } = place;
  const session = openSession(id, context);
  const { history } = new CloudFiles(context.store);
  // Runs for each page, so times that come back in a cursor are checked like those of a first
  // request.
  const [from, to] = [start_timestamp_us, end_timestamp_us].map((time) => {
    checkArgument(typeof time === 'number', 'Times are microseconds since the epoch');
    return revisionAt(session, time, history);
  });
  const changes = history.ofSession(id, from ?? 0n, to);
  // Paths are those of today: a file changed before its folder was renamed is listed under the new
  // name.
  const all = summarizeChanges(changes, history, (path, after) =>
    history.placeNow(path, after, session.folderId),
  );
  // With 250 changes the pages end at 100, 200 and 300, and only the last has no more. With
  // exactly 100, `100 > 100` is false, so no empty page follows.
  const end = start + changesPerPage;
  return {
    changes: all.slice(start, end),
    cursor: JSON.stringify({ ...place, start: end }),
    has_more: all.length > end,
  };
}

function readCursor(cursor: unknown): ChangesCursor {
  try {
    return JSON.parse(String(cursor));
  } catch {
    // Only text that isn't JSON ends here.
    throw new CloudError('bad_request', 400, {
      reason: 'The cursor is from no answer of this route',
    });
  }
}
