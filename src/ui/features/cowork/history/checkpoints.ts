import type { CoworkFolderChange, CoworkSession } from '#services/cowork-agent/contract.ts';

/** A state of the session's folder. */
export interface Checkpoint {
  /** "start" is the state before the session's first change. */
  type: 'now' | 'past' | 'start';
  /** Microseconds since the epoch. No two have the same. */
  timestampUs: number;
  /** The time of the state before it, which it is compared with. */
  previousTimestampUs: number;
}

export interface SessionTimes extends Pick<CoworkSession, 'createdAt'> {
  /** When turns were finished, oldest first, in microseconds since the epoch. */
  finishedUs: readonly number[];
  /** Microseconds since the epoch. */
  nowUs: number;
  /** Whether the folder has changed since the last checkpoint. */
  hasChangedSince: boolean;
}

/** Newest first. The last finished turn is the state of now, unless something has changed since. */
export function toCheckpoints({
  createdAt,
  finishedUs,
  nowUs,
  hasChangedSince,
}: SessionTimes): Checkpoint[] {
  const startUs = createdAt * 1_000_000;
  const times = [startUs, ...finishedUs];
  if (hasChangedSince || finishedUs.length === 0)
    times.push(Math.max(nowUs, (times.at(-1) ?? 0) + 1));
  return times
    .map((timestampUs, index) => ({
      type:
        index === 0
          ? ('start' as const)
          : index === times.length - 1
            ? ('now' as const)
            : ('past' as const),
      timestampUs,
      previousTimestampUs: times[index - 1] ?? timestampUs,
    }))
    .reverse();
}

export interface ChangedEntry {
  name: string;
  /** Counts from the session's folder, and begins with "/". */
  path: string;
  isFolder: boolean;
  children: ChangedEntry[];
  changeType?: string | undefined;
}

/**
 * What has changed in a folder as a tree, and the same as it was before.
 *
 * @param changes with paths from the root of the user's cloud.
 */
export function buildVersionTrees(
  changes: readonly CoworkFolderChange[],
  rootDirectory: string,
): { current: ChangedEntry[]; previous: ChangedEntry[] } {
  const trees = { current: [] as ChangedEntry[], previous: [] as ChangedEntry[] };
  const root = `${rootDirectory}/`.toLowerCase();
  const segmentsOf = (path: string) => {
    const isInside = path.toLowerCase().startsWith(root);
    return (isInside ? path.slice(root.length) : path).split('/').filter(Boolean);
  };
  for (const { path, previousPath = path, isFolder, changeType } of changes) {
    insertChangePath(trees.current, segmentsOf(path), { isFolder, changeType });
    if (changeType !== 'add' && previousPath) {
      insertChangePath(trees.previous, segmentsOf(previousPath), { isFolder });
    }
  }
  return trees;
}

/** The cloud makes no difference between small and capital letters. */
function insertChangePath(
  tree: ChangedEntry[],
  segments: readonly string[],
  { isFolder, changeType }: Pick<ChangedEntry, 'isFolder' | 'changeType'>,
): void {
  let siblings = tree;
  for (const [index, name] of segments.entries()) {
    const isLast = index === segments.length - 1;
    let entry = siblings.find((known) => known.name.toLowerCase() === name.toLowerCase());
    if (!entry) {
      const path = `/${segments.slice(0, index + 1).join('/')}`;
      entry = { name, path, isFolder: false, children: [] };
      siblings.push(entry);
    }
    entry.isFolder ||= !isLast || isFolder;
    if (isLast) entry.changeType = changeType;
    siblings = entry.children;
  }
}

/** The folder of this path, wherever it stands. */
export function findEntry(tree: readonly ChangedEntry[], path: string): ChangedEntry | undefined {
  for (const entry of tree) {
    const found = entry.path === path ? entry : findEntry(entry.children, path);
    if (found) return found;
  }
  return undefined;
}
