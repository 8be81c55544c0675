import type { CloudFiles } from './cloud-files.ts';
import type { Author, FileChange, FileHistory, FileOperation } from './file-history.ts';
import { folderOf, isWithin, keyOf, nameOf } from './stored-entry.ts';

const writes: ReadonlySet<FileOperation> = new Set([
  'add',
  'edit',
  'delete',
  'restore',
  'rollback',
]);

const texts: ReadonlySet<FileOperation> = new Set(['add', 'edit', 'rollback']);
const places: ReadonlySet<FileOperation> = new Set(['add', 'move', 'rename', 'restore']);
const textChanges: ReadonlySet<FileOperation> = new Set(['edit', 'rollback']);
const makes: ReadonlySet<FileOperation> = new Set(['add', 'restore']);

/** What an agent did last to a file or folder, and how that was before. */
interface Undoing {
  first: FileChange;
  /** Before this change it was where it belongs. Undefined when it stays in the folder in which it is now. */
  left: FileChange | undefined;
  /** It wasn't there before, and nobody else has made it theirs. */
  isNew: boolean;
  /** Others have written in it since. */
  keepsText: boolean;
}

/**
 * Takes back what an agent has done after a revision. What somebody else has written, deleted or moved
 * after the agent stays as they left it, but a file in which they wrote goes back to where it was; what
 * they did before it comes back, and so do files that went with a folder into which the agent had moved
 * them. Files belong to folders, not to paths: they find theirs also when others have renamed or moved it.
 * Answers the paths that changed.
 */
export function undoChanges(
  files: CloudFiles,
  sessionId: string,
  after: bigint,
  by: Author,
): string[] {
  const { history } = files;
  const counts = history.countingFor(sessionId);
  const changesOf = (file: string, since = 0n) => history.ofFile(file, since).filter(counts);
  const all = new Map<string, Undoing>();
  for (const { file } of history.ofSession(sessionId, after)) {
    const undoing = all.has(file)
      ? undefined
      : findUndoing(changesOf(file, after), sessionId, history);
    if (undoing) all.set(file, undoing);
  }
  const changed: string[] = [];
  /** What doesn't stay where it is now. */
  const leaving = new Set([...all].flatMap(([file, it]) => (it.isNew || it.left ? file : [])));

  /** Where they were, by their ids. */
  const madeWay = new Map<string, string>();

  const remove = ({ first: { file } }: Undoing) => {
    const entry = files.find(file);
    if (!entry) return;
    const before = madeWay.get(file);
    // What others have put there is found where they put it.
    for (const { id, name } of (before !== undefined && files.list(entry.id)) || []) {
      files.move(id, files.freePath(`${before}/${name}`), { ...by, sessionId: undefined });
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
  /** Where something was before a change, in the folder as that is called now. */
  const placeBefore = (change: FileChange): string => {
    const arrival = changesOf(change.file).findLast(
      ({ revision, operation, isPart }) =>
        revision < change.revision && !isPart && places.has(operation),
    );
    const { path } = arrival ?? change;
    const folder = history.folderAround(path, arrival ?? change);
    return folder ? `${placeOf(folder)}/${nameOf(path)}` : path;
  };
  const placeOf = (folder: string): string => {
    const undoing = all.get(folder);
    if (undoing && !undoing.isNew) putBack(undoing);
    const around = files.find(folderOf(files.find(folder)?.path_display ?? ''));
    // An agent may have moved it into what is to come back there.
    if (around) placeOf(around.id);
    const entry = files.find(folder);
    if (entry) return entry.path_display;
    const last = undoing?.isNew ? undoing.first : history.ofFile(folder, 0n).at(-1);
    return last ? placeBefore(last) : '';
  };
  const putBack = ({ first, left, keepsText }: Undoing) => {
    const { file, kind, revision } = first;
    if (!leaving.delete(file) && left) return;
    const path = left && placeBefore(left);
    let entry = files.find(file);
    if (entry) changed.push(entry.path_display);
    if (!entry) {
      const place = path ?? placeBefore(first);
      makeRoom(place);
      entry = files.bringBack({ ...first, path: place }, by);
    } else if (path !== undefined && !keyOf(path).startsWith(`${entry.path_lower}/`)) {
      makeRoom(path);
      const free = files.freePath(path, file);
      if (free !== entry.path_display) entry = files.move(file, free, by);
    }
    const text = changesOf(file).findLast(
      (change) => change.revision < revision && texts.has(change.operation),
    );
    const contents =
      kind === 'file' && !keepsText && files.readAsOf(file, text?.revision ?? revision - 1n);
    if (contents && Buffer.compare(contents, files.read(entry)) !== 0) {
      files.write(entry.path_display, contents, by, { operation: 'rollback' });
    }
    changed.push(entry.path_display);
  };
  const removeMade = (kind: FileChange['kind']) => {
    const made = [...all.values()].filter((it) => it.isNew && it.first.kind === kind);
    const depth = ({ first }: Undoing) => files.find(first.file)?.path_display.split('/').length;
    const byDepth = (one: Undoing, other: Undoing) => (depth(other) ?? 0) - (depth(one) ?? 0);
    made.sort(byDepth).forEach(remove);
  };

  // New files make room for old ones of their names; new folders go when what was moved there has left.
  removeMade('file');
  for (const undoing of all.values()) if (!undoing.isNew) putBack(undoing);
  removeMade('folder');
  history.noteUndo(sessionId, after);
  return changed;
}

/** @param changes of one file or folder, oldest first. */
function findUndoing(
  changes: readonly FileChange[],
  sessionId: string,
  history: FileHistory,
): Undoing | undefined {
  const isOwn = (change: FileChange) => change.by.sessionId === sessionId;
  // The agent has made it, and nobody else had it before.
  const isMade = changes[0] !== undefined && isOwn(changes[0]) && makes.has(changes[0].operation);
  // Whoever deletes a folder doesn't mean what only the agent has put there.
  const isOnlyAround = (change: FileChange, index: number) =>
    change.operation === 'delete' &&
    change.isPart &&
    isPutThere(change, changes.slice(0, index), isOwn, history);
  // Who moves a folder writes nothing in it; who gives a new file a name or a place wants to keep it.
  const isTheirs = (change: FileChange, index: number) =>
    !isOwn(change) &&
    (writes.has(change.operation)
      ? !isOnlyAround(change, index)
      : isMade && change.kind === 'file' && change.oldPath !== undefined && !change.isPart);
  const written = changes.findLastIndex(isTheirs);
  const since = changes.slice(written + 1);
  // Whoever writes in a file doesn't say where it belongs, unless the agent has made it.
  const replaced = changes.findLastIndex(
    (change, index) => isTheirs(change, index) && !textChanges.has(change.operation),
  );
  const moves = isMade ? since : changes.slice(replaced + 1);
  let left: FileChange | undefined;
  for (const change of moves) {
    const { operation, oldPath, isPart } = change;
    if (operation === 'delete') left ??= change;
    // What moves with its folder stays in that.
    else if (oldPath !== undefined && isOwn(change)) left ??= isPart ? undefined : change;
    else if (oldPath !== undefined && !(isPart && left && isOnTheWay(change, left, history))) {
      left = undefined;
    }
  }
  const ownWrite = since.find(isOwn);
  const first = ownWrite ?? (left && moves.find(isOwn));
  if (!first) return undefined;
  // What the agent has brought back after others had deleted it was there before, and must not go again.
  return { first, left, isNew: isMade && first === changes[0], keepsText: !ownWrite };
}

/** Whether an agent has put something into the folder with which others have deleted it. */
function isPutThere(
  deletion: FileChange,
  earlier: readonly FileChange[],
  isOwn: (change: FileChange) => boolean,
  history: FileHistory,
): boolean {
  const moves = earlier.filter(({ oldPath }) => oldPath !== undefined);
  const last = moves.findLast(({ isPart }) => !isPart);
  if (last?.operation === 'move' && isOwn(last)) return true;
  const folder = history.wholeOf(deletion)?.file;
  const arrival = moves.findLast((move) => {
    const around = folder && history.pathBefore(folder, move);
    return !around || !isWithin(around, move.oldPath ?? move.path);
  });
  return arrival !== undefined && isOwn(arrival);
}

/** Whether something still belongs where it was after others have moved the folder in which it is. */
function isOnTheWay(move: FileChange, left: FileChange, history: FileHistory): boolean {
  const around = history.wholeOf(move);
  if (around?.operation === 'rename') return true;
  const home = history.folderBefore(left);
  const path = home && history.pathBefore(home, move);
  return Boolean(path && around?.oldPath && isWithin(around.oldPath, path));
}
