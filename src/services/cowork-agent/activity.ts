/*
 * Fetches one page of a folder's events and turns them into activities for display. Each event
 * goes through `toActivity`, which takes its name and place from `subjectOf` and drops events that
 * have no name. The returned cursor leads to the next page while `hasMore` is true.
 */
import { text } from '#api/readers/fields.ts';
import type { FolderEvent } from '#api/records/cowork.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { callFiles } from './call-files.ts';
import type { CoworkActivity, CoworkAgentService } from './contract.ts';

const log = tagged('cowork-agent');

export const activityFetch: CoworkAgentService['activityFetch'] = async (
  path,
  direction,
  cursor,
  timestamp,
) => {
  const [page, account] = await Promise.all([
    callFiles('velmorListEvents', {
      path,
      direction: { '.tag': direction },
      version: 2,
      ...(cursor && { cursor }),
      ...(timestamp && { timestamp }),
    }),
    getp('vesk-auth').getCurrentAccount(),
  ]);
  // 0 stands for nobody signed in; `toActivity` then marks no event as the current user's.
  const userId = Number(account?.uid ?? 0);
  // Dropped events make a page shorter, so it can be empty although `hasMore` is true.
  return {
    activities: (page.events ?? []).flatMap((event) => toActivity(event, userId) ?? []),
    cursor: page.cursor ?? '',
    hasMore: page.has_more ?? false,
  };
};

function toActivity(event: FolderEvent, userId: number): CoworkActivity | undefined {
  const { object_metadata: metadata, actor, op_type, timestamp_us } = event;
  if (!metadata) {
    log.debug('Skipping event without object_metadata');
    return undefined;
  }
  const subject = subjectOf(metadata);
  if (!subject.name) return undefined;
  const sessionId = actor?.coding_agent_attribution?.session_id;
  return {
    ...subject,
    opType: op_type?.['.tag'] ?? 'unknown',
    timestampUs: timestamp_us ?? 0,
    ...(sessionId && { codingAgentSessionId: sessionId }),
    actorDisplayName: actor?.display_name ?? '',
    actorPhotoUrl: actor?.photo_url ?? '',
    isCurrentUser: userId !== 0 && actor?.account_id === userId,
    metadata,
  };
}

/** What an event is about. Each kind names it in its own way. */
function subjectOf(
  metadata: NonNullable<FolderEvent['object_metadata']>,
): Pick<CoworkActivity, 'name' | 'containingPath' | 'isDir'> {
  // Only a literal `true` makes a folder; a missing value counts as a file.
  const subject = (name: unknown, containingPath: unknown, isDir: unknown) => ({
    name: text(name) ?? '',
    containingPath: text(containingPath) ?? '',
    isDir: isDir === true,
  });
  const { name, containing_path, is_dir } = metadata;
  switch (metadata['.tag']) {
    case 'edit_metadata':
    case 'rollback_metadata':
      return subject(name, containing_path, false);
    case 'single_object_metadata':
      return subject(name, containing_path, is_dir);
    case 'rename_metadata':
      // The new name is shown, or the old one if the new is missing or empty.
      return subject(metadata.to_name || metadata.from_name, containing_path, is_dir);
    case 'move_metadata':
    case 'move_in_metadata':
      // What was moved is shown where it is now, but what was moved out, below, where it used to
      // be.
      return subject(name, metadata.to_containing_path, is_dir);
    case 'move_out_metadata':
      return subject(name, metadata.from_containing_path, is_dir);
    case 'multi_object_metadata':
    case 'other':
      // The empty name makes `toActivity` leave the event out.
      return subject('', '', false);
    default:
      // One event of an unknown kind makes the whole `activityFetch` fail, so a new kind needs a
      // case here.
      throw new Error(`Unhandled metadata tag: ${metadata['.tag']}`);
  }
}
