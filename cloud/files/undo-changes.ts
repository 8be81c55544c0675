import type { CloudFiles } from './cloud-files.ts';
import type { Author, FileChange, FileOperation } from './file-history.ts';

const writes: ReadonlySet<FileOperation> = new Set([
  'add',
  'edit',
  'delete',
  'restore',
  'rollback',
]);

/**
 * Takes back what an agent has done after a revision. What somebody else has written, deleted or moved
 * since then stays as they left it. Answers the paths that changed.
 */
export function undoChanges(
  files: CloudFiles,
  sessionId: string,
  after: bigint,
  by: Author,
): string[] {
  const { history } = files;
  const isOwn = (change: FileChange) => change.by.sessionId === sessionId;
  const touched = new Set(history.ofSession(sessionId, after).map(({ file }) => file));
  const histories = [...touched]
    .map((file) => history.ofFile(file, after))
    // Who moves a folder writes nothing in it.
    .filter((changes) => changes.every((change) => isOwn(change) || !writes.has(change.operation)));
  const firsts = histories.flatMap(([first]) => first ?? []).sort(byDepth);
  const isNew = ({ operation }: FileChange) => operation === 'add' || operation === 'restore';
  const made = firsts.filter(isNew).reverse();
  const moved = new Set(
    histories.filter((changes) => changes.every(isOwn)).map(([first]) => first),
  );
  const changed: string[] = [];

  const remove = ({ file }: FileChange) => {
    const entry = files.find(file);
    if (!entry || files.list(entry.id)?.length) return;
    files.delete(entry, by);
    changed.push(entry.path_display);
  };
  const putBack = (first: FileChange) => {
    const { file, kind, revision, path, oldPath = path } = first;
    let entry = files.find(file);
    if (entry) changed.push(entry.path_display);
    if (!entry) entry = files.bringBack({ ...first, path: oldPath }, by);
    else if (moved.has(first) && entry.path_display !== oldPath) {
      const isTaken = (files.find(oldPath)?.id ?? file) !== file;
      entry = files.move(file, isTaken ? files.freePath(oldPath) : oldPath, by);
    }
    const contents = kind === 'file' && files.readAsOf(file, revision - 1n);
    if (contents && Buffer.compare(contents, files.read(entry)) !== 0) {
      files.write(entry.path_display, contents, by, { operation: 'rollback' });
    }
    changed.push(entry.path_display);
  };

  // New files make room for old ones of their names; new folders go when what was moved there has left.
  made.filter(({ kind }) => kind === 'file').forEach(remove);
  for (const first of firsts) if (!isNew(first)) putBack(first);
  made.filter(({ kind }) => kind === 'folder').forEach(remove);
  return changed;
}

/** Folders come before what lies in them. */
function byDepth(one: FileChange, other: FileChange): number {
  const depth = ({ path, oldPath = path }: FileChange) => oldPath.split('/').length;
  return depth(one) - depth(other);
}
