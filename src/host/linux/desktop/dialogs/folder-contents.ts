import type { Dirent } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';

export interface FolderContents {
  path: string;
  /** From the root to the folder itself. */
  parents: readonly { name: string; path: string }[];
  entries: readonly { name: string; isFolder: boolean }[];
  /** Why it can't be shown; empty when it can. */
  problem: string;
}

/** A folder as a dialog lists it: folders first, hidden entries left out. */
export async function readFolder(path: string): Promise<FolderContents> {
  const found = { path, parents: parentsOf(path), entries: [], problem: '' };
  try {
    const visible = (await readdir(path, { withFileTypes: true })).filter(
      ({ name }) => !name.startsWith('.'),
    );
    const entries = await Promise.all(
      visible.map(async (entry) => ({ name: entry.name, isFolder: await isFolder(path, entry) })),
    );
    const order = new Intl.Collator(undefined, { numeric: true });
    entries.sort(
      (one, other) =>
        Number(other.isFolder) - Number(one.isFolder) || order.compare(one.name, other.name),
    );
    return { ...found, entries };
  } catch (error) {
    return { ...found, problem: reasonOf(error) };
  }
}

async function isFolder(path: string, entry: Dirent): Promise<boolean> {
  if (!entry.isSymbolicLink()) return entry.isDirectory();
  const target = await stat(join(path, entry.name)).catch(() => undefined);
  return target?.isDirectory() ?? false;
}

function parentsOf(path: string): { name: string; path: string }[] {
  const parent = dirname(path);
  if (parent === path) return [{ name: path, path }];
  return [...parentsOf(parent), { name: path.slice(parent.length).replace(/^\//, ''), path }];
}

const reasons: Readonly<Record<string, string>> = {
  EACCES: 'You have no permission for this folder.',
  EPERM: 'You have no permission for this folder.',
  ENOENT: 'This folder no longer exists.',
  ENOTDIR: 'This is no folder.',
};

function reasonOf(error: unknown): string {
  const code = error instanceof Error && 'code' in error ? String(error.code) : '';
  return reasons[code] ?? String(error);
}
