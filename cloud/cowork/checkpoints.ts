import type { FolderChangeRecord } from '#api/records/cowork.ts';
import type { FileChange, FileHistory } from '../files/file-history.ts';
import type { Checkpoint, CoworkSession } from './sessions.ts';

/** The time names the checkpoint, so no two have the same. It is later than all that was written so far. */
export function nextCheckpoint({ checkpoints }: CoworkSession, revision: bigint): Checkpoint {
  const afterLast = (checkpoints.at(-1)?.timeUs ?? 0) + 1;
  return { timeUs: Math.max(Date.now() * 1000 + 999, afterLast), revision: String(revision) };
}

/** Up to which change the session had come at a time. */
export function revisionAt(
  { session_id, checkpoints }: CoworkSession,
  timeUs: number,
  history: FileHistory,
): bigint {
  const checkpoint = checkpoints.find((known) => known.timeUs === timeUs);
  if (checkpoint) return BigInt(checkpoint.revision);
  const earlier = history.ofSession(session_id, 0n).filter(({ time }) => time * 1000 <= timeUs);
  return earlier.at(-1)?.revision ?? 0n;
}

/**
 * What became of each file and folder, all in all. What went along with its folder isn't named.
 *
 * @param placeNow of a path that was right after a revision. Clients look for it in the folder as that is called
 *   now.
 */
export function summarizeChanges(
  changes: readonly FileChange[],
  history: FileHistory,
  placeNow: (path: string, after: bigint) => string,
): FolderChangeRecord[] {
  const byFile = Map.groupBy(changes, ({ file }) => file);
  return [...byFile.values()].flatMap((all) => {
    const [earliest] = all;
    const own = all.filter(({ isPart }) => !isPart);
    const [first, last] = [own[0], own.at(-1)];
    if (!earliest || !first || !last) return [];
    const isNew = first.operation === 'add';
    if (isNew && last.operation === 'delete') return [];
    const operation = isNew ? 'add' : last.operation;
    const reason = { '.tag': `revision_reason_${reasons[operation] ?? operation}` };
    const before = history.pathBefore(earliest.file, earliest);
    return {
      path: placeNow(last.path, last.revision),
      previous_path: before === undefined ? '' : placeNow(before, earliest.revision - 1n),
      is_dir: last.kind === 'folder',
      reason,
    };
  });
}

const reasons: Partial<Record<FileChange['operation'], string>> = { rollback: 'restore' };
