import { homedir } from 'node:os';
import { isAbsolute, join, relative, sep } from 'node:path';
import type { LocalFilesSettings } from '#services/settings/contract.ts';

/** Where the user's own folders are, when the system has other places or names for them. */
export type UserFolders = Readonly<Partial<Record<'desktop' | 'documents' | 'downloads', string>>>;

/**
 * The absolute path of a folder in the settings. "~/" stands for the home folder; on systems that name
 * the user's folders in the user's language, "~/Desktop" is wherever that one is.
 */
export function resolveSettingsPath(path: string, userFolders: UserFolders = {}): string {
  if (!path.startsWith('~/')) return path;
  const name = path.slice(2);
  const key = name.toLowerCase();
  const isKnown = key === 'desktop' || key === 'documents' || key === 'downloads';
  return (isKnown && userFolders[key]) || join(homedir(), name);
}

/** The folders that are searched when local files are on. Those that the user added always are. */
export function getSearchDirsFromSettings(
  settings: Pick<LocalFilesSettings, 'systemDirectories' | 'customDirectories'>,
  userFolders?: UserFolders,
): string[] {
  return [
    ...settings.systemDirectories
      .filter(({ enabled }) => enabled)
      .map(({ path }) => resolveSettingsPath(path, userFolders)),
    ...settings.customDirectories.map(({ path }) => path),
  ];
}

/** Whether the path is the folder's or lies below it. Compares names of folders, not their letters. */
export function isWithin(folder: string, path: string): boolean {
  const way = relative(folder, path);
  return way !== '..' && !way.startsWith(`..${sep}`) && !isAbsolute(way);
}
