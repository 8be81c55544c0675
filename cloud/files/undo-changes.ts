import type { CloudFiles } from './cloud-files.ts';
import type { Author, FileChange, FileHistory, FileOperation } from './file-history.ts';
import { isWithin } from './stored-entry.ts';

const writes: ReadonlySet<FileOperation> = new Set([
  'add',
  'edit',
  'delete',
  'restore',
  'rollback',
]);

const textChanges: ReadonlySet<FileOperation> = new Set(['edit', 'rollback']);
const makes: ReadonlySet<FileOperation> = new Set(['add', 'restore']);

/** What an agent did last to a file or folder, and how that was before. */
interface Undoing {
  first: FileChange;
  /** Where it was. Undefined when others have moved it since, or when the agent never did. */
  place: string | undefined;
  /** Others have written in it since. */
  keepsText: boolean;
}

/**
 * Takes back what an agent has done after a revision. What somebody else has written, deleted or moved
 * after the agent stays as they left it, but a file in which they wrote goes back to where it was; what they did before it comes back, and so do files that went with
 * a folder into which the agent had moved them. Answers the paths that changed.
 *
 * @param root the id of the folder in which the agent works, which others may have renamed.
 */
export function undoChanges(
  files: CloudFiles,
  sessionId: string,
  after: bigint,
  by: Author,
  root?: string,
): string[] {
  const { history } = files;
  const touched = new Set(history.ofSession(sessionId, after).map(({ file }) => file));
  const all = [...touched]
    .flatMap((file) => findUndoing(history.ofFile(file, after), sessionId, history, root) ?? [])
    .sort(byDepth);
  const isNew = ({ first }: Undoing) => first.operation === 'add' || first.operation === 'restore';
  const made = all.filter(isNew).reverse();
  const changed: string[] = [];
  /** What doesn't stay where it is now. */
  const leaving = new Set(
    all.filter((it) => isNew(it) || it.place !== undefined).map(({ first }) => first.file),
  );

  /** Where they were, by their ids. */
  const madeWay = new Map<string, string>();

  const remove = ({ first: { file } }: Undoing) => {
    const entry = files.find(file);
    if (!entry) return;
    const before = madeWay.get(file);
    // What others have put there is found where they put it.
    for (const { id, name } of (before !== undefined && files.list(entry.id)) || []) {
      files.move(id, files.freePath(`${before}/${name}`), by);
    }
    if (files.list(entry.id)?.length) return;
    files.delete(entry, by);
    changed.push(entry.path_display);
  };
  /** An agent may have given the name of one to another, and so on. */
  const makeRoom = (path: string) => {
    const taker = files.find(path);
    if (!taker || !leaving.has(taker.id)) return;
    files.move(taker.id, files.freePath(path), by);
    madeWay.set(taker.id, path);
  };
  const putBack = ({ first, place, keepsText }: Undoing) => {
    const { file, kind, revision } = first;
    leaving.delete(file);
    let entry = files.find(file);
    if (entry) changed.push(entry.path_display);
    if (!entry) {
      const path = place ?? first.path;
      makeRoom(path);
      entry = files.bringBack({ ...first, path }, by);
    } else if (place !== undefined && entry.path_display !== place) {
      makeRoom(place);
      const isTaken = (files.find(place)?.id ?? file) !== file;
      entry = files.move(file, isTaken ? files.freePath(place) : place, by);
    }
    const contents = kind === 'file' && !keepsText && files.readAsOf(file, revision - 1n);
    if (contents && Buffer.compare(contents, files.read(entry)) !== 0) {
      files.write(entry.path_display, contents, by, { operation: 'rollback' });
    }
    changed.push(entry.path_display);
  };

  // New files make room for old ones of their names; new folders go when what was moved there has left.
  made.filter(({ first }) => first.kind === 'file').forEach(remove);
  for (const undoing of all) if (!isNew(undoing)) putBack(undoing);
  made.filter(({ first }) => first.kind === 'folder').forEach(remove);
  return changed;
}

/** @param changes of one file or folder, oldest first. */
function findUndoing(
  changes: readonly FileChange[],
  sessionId: string,
  history: FileHistory,
  root: string | undefined,
): Undoing | undefined {
  const isOwn = (change: FileChange) => change.by.sessionId === sessionId;
  // Whoever deletes a folder doesn't mean what only the agent has put there.
  const isOnlyAround = ({ operation, isPart }: FileChange, index: number) => {
    const lastMove = changes.slice(0, index).findLast((change) => change.oldPath && !change.isPart);
    const isPutThere = lastMove?.operation === 'move' && isOwn(lastMove);
    return operation === 'delete' && isPart && isPutThere;
  };
  // Who moves a folder writes nothing in it.
  const isTheirs = (change: FileChange, index: number) =>
    !isOwn(change) && writes.has(change.operation) && !isOnlyAround(change, index);
  const written = changes.findLastIndex(isTheirs);
  // What the agent has brought back after others had deleted it was there before, and must not go again.
  const isBack =
    changes[written]?.operation === 'delete' && changes[written + 1]?.operation === 'restore';
  const since = changes.slice(written + (isBack ? 2 : 1));
  // Whoever writes in a file doesn't say where it belongs, unless the agent has made it.
  const isMade = changes.some((change) => isOwn(change) && makes.has(change.operation));
  const replaced = changes.findLastIndex(
    (change, index) => isTheirs(change, index) && !textChanges.has(change.operation),
  );
  const moves = isMade ? since : changes.slice(replaced + 1);
  let place: string | undefined;
  for (const change of moves) {
    const { operation, oldPath, path } = change;
    if (isOwn(change)) {
      if (oldPath !== undefined || operation === 'delete') place ??= oldPath ?? path;
    } else if (oldPath !== undefined) {
      place = place === undefined ? undefined : placeAfter(change, place, history);
    }
  }
  // What was deleted by then has not moved along.
  if (place) place = history.placeNow(place, changes.at(-1)?.revision ?? 0n, root);
  const ownWrite = since.find(isOwn);
  const first = ownWrite ?? (place === undefined ? undefined : moves.find(isOwn));
  return first && { first, place, keepsText: !ownWrite };
}

/**
 * Where something belongs after others have moved it, or a folder around it. Undefined when it stays where
 * they have put it.
 */
function placeAfter(change: FileChange, place: string, history: FileHistory): string | undefined {
  const around = change.isPart ? history.wholeOf(change) : undefined;
  if (around?.oldPath === undefined) return undefined;
  if (isWithin(around.oldPath, place)) return around.path + place.slice(around.oldPath.length);
  return around.operation === 'rename' ? place : undefined;
}

/** Folders come before what lies in them. */
function byDepth(one: Undoing, other: Undoing): number {
  const depth = ({ first, place = first.path }: Undoing) => place.split('/').length;
  return depth(one) - depth(other);
}
