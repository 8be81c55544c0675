import { access, stat } from 'node:fs/promises';

/**
 * Browsers lock their databases, so we read copies, each in a folder of its own among the system's
 * temporary ones. A crash leaves them behind; these names tell which folders are ours to remove.
 */
export const copyFolderPrefix = 'havlund-vesk-browser-sqlite-';

/** An empty file in each of those folders. */
export const copyMarkerFile = '.havlund-vesk-browser-sqlite';
export const copyMarkerMode = 0o600;

/** What a copy folder may hold besides the marker: the histories of Chrome and Edge, and of Firefox. */
export const browserDatabaseFiles: readonly string[] = ['History', 'places.sqlite'];

/** Milliseconds: a younger folder may be in use. */
export const staleCopyAgeMs = 60 * 60_000;

/** Whether an entry of the temporary folder has the name of a copy: today's, or an earlier version's. */
export function classifyBrowserSqliteCopy(entryName: string): 'current' | 'legacy' | undefined {
  const [, prefix] = /^(.+-)[A-Za-z0-9]{6}$/.exec(entryName) ?? [];
  if (prefix === copyFolderPrefix) return 'current';
  return prefix === 'chrome-sqlite-' ? 'legacy' : undefined;
}

export type CopyCleanupMode = 'OFF' | 'DRYRUN' | 'DELETES';

/** From the value of the clean-up's flag. Whatever isn't understood deletes nothing. */
export function toCopyCleanupMode(value: unknown): CopyCleanupMode {
  return value === 'DRYRUN' || value === 'DELETES' ? value : 'OFF';
}

export async function pathExists(path: string): Promise<boolean> {
  try {
    await access(path);
    return true;
  } catch {
    return false;
  }
}

/** Undefined when the path can't be examined. */
export async function getMtimeMs(path: string): Promise<number | undefined> {
  try {
    return (await stat(path)).mtimeMs;
  } catch {
    return undefined;
  }
}
