/*
 * Answers a request for a folder's past by walking the history back from the cursor and keeping
 * the changes that touch the folder. Each kept change is then reshaped into the event that clients
 * expect. The folder goes along to that last step, because whether a move counts as in, out or
 * within depends on who asks.
 */
import type { FolderEvent } from '#api/records/cowork.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { CloudFiles } from './cloud-files.ts';
import type { FileChange } from './file-history.ts';
import { folderOf, isWithin, nameOf } from './stored-entry.ts';

const eventsPerPage = 50;

/** What happened in a folder. */
export const activityRoutes: RouteHandlers = {
  /** The cursor is the revision of the last event that the caller has. */
  velmorListEvents({ path, direction, cursor, timestamp }, { store }) {
    checkArgument(direction?.['.tag'] === 'past', 'Only the past is known');
    // Eighteen digits at most keep the revision within a signed 64-bit integer.
    checkArgument(
      !cursor || /^\d{1,18}$/.test(cursor),
      'The cursor is from no answer of this route',
    );
    const found: FileChange[] = [];
    for (const change of new CloudFiles(store).history.before(
      cursor ? BigInt(cursor) : undefined,
    )) {
      // A part changed only because the folder around it did, so deleting a full folder gives one
      // event. Times are kept in milliseconds, while the caller's limit is in microseconds.
      if (change.isPart || (timestamp && change.time * 1000 > timestamp)) continue;
      // The old path counts too, or what was moved out would be missing here.
      if (!isWithin(path, change.path) && !isWithin(path, change.oldPath ?? change.path)) continue;
      // The 51st match is never sent; it only proves that there is more.
      if (found.push(change) > eventsPerPage) break;
    }
    const page = found.slice(0, eventsPerPage);
    return {
      events: page.map((change) => toEvent(change, path)),
      cursor: String(page.at(-1)?.revision ?? ''),
      has_more: found.length > page.length,
    };
  },
};

function toEvent(change: FileChange, folder: string): FolderEvent {
  const { by, time } = change;
  const { operation, ...metadata } = describe(change, folder);
  return {
    op_type: { '.tag': operation },
    object_metadata: metadata,
    timestamp_us: time * 1000,
    actor: {
      display_name: by.name,
      ...(by.uid && { account_id: Number(by.uid) }),
      ...(by.sessionId && { coding_agent_attribution: { session_id: by.sessionId } }),
    },
  };
}

function describe({ operation, kind, path, oldPath }: FileChange, folder: string) {
  const [name, containing_path] = [nameOf(path), folderOf(path)];
  const is_dir = kind === 'folder';
  switch (operation) {
    case 'edit':
      return { operation, '.tag': 'edit_metadata', name, containing_path };
    case 'rollback':
      return { operation, '.tag': 'rollback_metadata', name, containing_path };
    case 'rename': {
      const names = { from_name: nameOf(oldPath ?? path), to_name: name };
      return { operation, '.tag': 'rename_metadata', ...names, containing_path, is_dir };
    }
    case 'move': {
      const places = {
        from_containing_path: folderOf(oldPath ?? path),
        to_containing_path: containing_path,
      };
      // For the folder /a, a move from /a/x to /b/x is "move_out" and the reverse "move_in".
      // Changes with both paths outside were dropped before.
      const kindOfMove = !isWithin(folder, path)
        ? 'move_out'
        : isWithin(folder, oldPath ?? path)
          ? 'move'
          : 'move_in';
      return { operation: kindOfMove, '.tag': `${kindOfMove}_metadata`, name, ...places, is_dir };
    }
    default:
      return { operation, '.tag': 'single_object_metadata', name, containing_path, is_dir };
  }
}
