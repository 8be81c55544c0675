/*
 * Reads a folder into the form that the chooser page draws: its path, the chain of folders above
 * it and its sorted entries. A folder that can't be read doesn't reject; it comes back without
 * entries and with a reason for the user.
 */
import type { Dirent } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { DialogTexts } from '../../../host-options.ts';

export interface FolderContents {
  path: string;
  /** From the root to the folder itself. */
  parents: readonly { name: string; path: string }[];
  entries: readonly { name: string; isFolder: boolean }[];
  /** Why the folder can't be shown; empty when it can. */
  problem: string;
}

/** A folder as a dialog lists it: folders first, hidden entries left out. */
export async function readFolder(path: string, texts: DialogTexts): Promise<FolderContents> {
  const found = { path, parents: parentsOf(path), entries: [], problem: '' };
  try {
    const visible = (await readdir(path, { withFileTypes: true })).filter(
      ({ name }) => !name.startsWith('.'),
    );
    const entries = await Promise.all(
      visible.map(async (entry) => ({ name: entry.name, isFolder: await isFolder(path, entry) })),
    );
    const order = new Intl.Collator(undefined, { numeric: true });
    // The difference of the two flags puts folders first, and names decide when it is 0. Numeric
    // order sets "file2" before "file10".
    entries.sort(
      (one, other) =>
        Number(other.isFolder) - Number(one.isFolder) || order.compare(one.name, other.name),
    );
    return { ...found, entries };
  } catch (error) {
    return { ...found, problem: reasonOf(error, texts) };
  }
}

async function isFolder(path: string, entry: Dirent): Promise<boolean> {
  // An entry of a link describes the link itself, so its target is looked up. A broken link counts
  // as a file.
  if (!entry.isSymbolicLink()) return entry.isDirectory();
  const target = await stat(join(path, entry.name)).catch(() => undefined);
  return target?.isDirectory() ?? false;
}

/**
 * Climbs until a path is its own parent, which is the root. "/srv/data" gives "/", "srv" and
 * "data", each with its full path.
 */
function parentsOf(path: string): { name: string; path: string }[] {
  const parent = dirname(path);
  if (parent === path) return [{ name: path, path }];
  return [...parentsOf(parent), { name: path.slice(parent.length).replace(/^\//, ''), path }];
}

function reasonOf(error: unknown, texts: DialogTexts): string {
  // An error without a code makes this false, which matches no case and falls to the default.
  switch (error instanceof Error && 'code' in error && error.code) {
    case 'EACCES':
    case 'EPERM':
      return texts.noPermission;
    case 'ENOENT':
      return texts.folderIsGone;
    case 'ENOTDIR':
      return texts.noFolder;
    default:
      return String(error);
  }
}
