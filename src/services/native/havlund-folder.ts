/*
 * Looks up the user's cloud folder in the info.json that the storage program keeps, and remembers
 * it for each kind of account. A folder is given only if it exists on disk; a missing, unreadable
 * or unfitting file gives null.
 */
import { readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { isRecord } from '#mesh/is-record.ts';
import { pathExists } from './path-exists.ts';

type AccountKind = 'business' | 'personal';

/** Finds where the maker's cloud storage keeps its files, once for each kind of account. */
export function createHavlundFolderFinder(environment: NodeJS.ProcessEnv = process.env) {
  const found = new Map<AccountKind, string>();
  return async (kind: AccountKind = 'business', force = false): Promise<string | null> => {
    const known = force ? undefined : found.get(kind);
    if (known) return known;
    const folder = await findFolder(kind, environment);
    // Null isn't kept, so the next call looks again. After a forced search that finds nothing, the
    // earlier folder stays known.
    if (folder) found.set(kind, folder);
    return folder;
  };
}

async function findFolder(
  kind: AccountKind,
  { APPDATA, LOCALAPPDATA, HOME }: NodeJS.ProcessEnv,
): Promise<string | null> {
  const files = [
    join(HOME || homedir(), '.havlund/info.json'),
    ...[APPDATA, LOCALAPPDATA].flatMap((folder) =>
      folder ? [join(folder, 'Havlund', 'info.json')] : [],
    ),
  ];
  // The first file that exists decides, even when it lacks the account: later ones aren't tried.
  for (const file of files) {
    if (!(await pathExists(file))) continue;
    try {
      const info: unknown = JSON.parse(await readFile(file, 'utf8'));
      const account = isRecord(info) ? info[kind] : undefined;
      const folder = isRecord(account) ? account.root_path || account.path : undefined;
      return typeof folder === 'string' && (await pathExists(folder)) ? folder : null;
    } catch {
      return null;
    }
  }
  return null;
}
