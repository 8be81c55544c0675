/*
 * Lists when the turns of a session were completed, lists what changed in its folder between two
 * timestamps, and asks the cloud to restore the folder to one of them. The times come from session
 * events; the changes come page by page from the API and are put into the shape of
 * `CoworkFolderChange`. Timestamps are in microseconds throughout.
 */
import type { FolderChangePage } from '#api/records/cowork.ts';
import { MaxPagesReachedError } from '#chat-model/cowork/max-pages-reached-error.ts';
import { getp } from '#mesh/services.ts';
import type { CoworkAgentService, CoworkFolderChange } from './contract.ts';
import { completedTurnOf } from './session-events.ts';
import { drainEvents } from './session-history.ts';

/** Nobody reads through more versions. */
const mostPages = 20;

type VersionHistoryMethods = Pick<
  CoworkAgentService,
  'versionHistoryGetTimestamps' | 'versionHistoryListChanges' | 'versionHistoryRestore'
>;

/** What a session did to its folder, and how it is taken back. */
export const versionHistory: VersionHistoryMethods = {
  async versionHistoryGetTimestamps(sessionId) {
    const events = await drainEvents(sessionId, {
      event_type: { '.tag': 'system_event' },
      message_types: ['turn/completed'],
    });
    // `flatMap` leaves out events without a completion time, as an empty list adds nothing.
    return events.flatMap((event) => completedTurnOf(event)?.completedAtUs ?? []);
  },

  async versionHistoryListChanges(sessionId, timestampUs, previousTimestampUs) {
    const cloud = getp('hvk-api');
    const changes: CoworkFolderChange[] = [];
    let page: Partial<FolderChangePage> = await cloud.callApiV2(
      'codingAgentListSessionFolderChanges',
      {
        session_id: sessionId,
        start_timestamp_us: previousTimestampUs,
        end_timestamp_us: timestampUs,
      },
    );
    for (let count = 1; ; count += 1) {
      changes.push(...(page.changes ?? []).flatMap((change) => toChange(change) ?? []));
      // Stands before the limit, so a history of exactly 20 pages is still returned in full. With
      // more to come after page 20, the call fails instead of giving back a part.
      if (!page.has_more || !page.cursor) return changes;
      if (count === mostPages) throw new MaxPagesReachedError();
      page = await cloud.callApiV2('codingAgentListSessionFolderChangesContinue', {
        cursor: page.cursor,
      });
    }
  },

  async versionHistoryRestore(sessionId, timestampUs) {
    await getp('hvk-api').callApiV2('codingAgentControl', {
      session_id: sessionId,
      control: { '.tag': 'restore', timestamp_us: timestampUs },
    });
  },
};

function toChange({
  path,
  previous_path: previousPath,
  is_dir,
  reason,
}: FolderChangePage['changes'][number]): CoworkFolderChange | undefined {
  const changeType = reason && revisionReasonToChangeType(reason['.tag']);
  // The caller's `flatMap` drops the undefined, so a change without a path doesn't show up in the
  // list.
  if (!path) return undefined;
  // Fields that are not known are left out rather than set to undefined.
  return {
    path,
    ...(previousPath !== undefined && { previousPath }),
    isFolder: is_dir ?? false,
    ...(changeType && { changeType }),
  };
}

function revisionReasonToChangeType(reason: string): string | undefined {
  switch (reason) {
    case 'revision_reason_add':
    case 'revision_reason_mount':
    case 'revision_reason_share':
      return 'add';
    case 'revision_reason_delete':
    case 'revision_reason_unmount':
    case 'revision_reason_unshare':
      return 'delete';
    case 'revision_reason_edit':
    case 'revision_reason_prev_purged':
      return 'edit';
    case 'revision_reason_move':
    case 'revision_reason_rename':
      return 'move';
    case 'revision_reason_restore':
      return 'restore';
    case 'other':
      return undefined;
    default:
      // A reason not listed here is passed on under its own name, while `other` gives no change
      // type at all.
      return reason;
  }
}
