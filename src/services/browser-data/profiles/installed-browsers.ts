import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { BrowserKey, BrowserProfile, InstalledBrowsers } from '../contract.ts';
import { type BrowserFolder, findBrowserFolders, supportedBrowsers } from './browser-folders.ts';

const log = tagged('local-browser-profiles');

/** The browsers of this machine that have profiles, each with all of them. Never fails. */
export async function getInstalledBrowsersAndProfiles(): Promise<InstalledBrowsers> {
  const found = await Promise.all(
    supportedBrowsers.map(async (browser) => {
      const ofFolders = await Promise.all(
        findBrowserFolders(browser).map((folder) => listProfiles(browser, folder)),
      );
      return [browser, ofFolders.flat()] as const;
    }),
  );
  return Object.fromEntries(found.filter(([, profiles]) => profiles.length > 0));
}

/** Undefined for a profile that the browser can't have. */
export function findProfileFolder(browser: BrowserKey, profileName: string): string | undefined {
  const folder = findBrowserFolders(browser)
    // Every name begins with an empty prefix: that folder comes last.
    .sort((a, b) => b.prefix.length - a.prefix.length)
    .find(({ prefix }) => profileName.startsWith(prefix));
  const name = profileName.slice(folder?.prefix.length);
  // The name comes from the settings, and leads to what is read.
  if (!folder || !name || /[/\\]|^\.+$/.test(name)) return undefined;
  return folderOf(browser, folder, name);
}

function folderOf(browser: BrowserKey, { path }: BrowserFolder, name: string): string {
  // On Linux the profiles lie beside the list of them.
  if (browser !== 'firefox' || existsSync(join(path, name))) return join(path, name);
  return join(path, 'Profiles', name);
}

async function listProfiles(browser: BrowserKey, folder: BrowserFolder): Promise<BrowserProfile[]> {
  const isFirefox = browser === 'firefox';
  const list = join(folder.path, isFirefox ? 'profiles.ini' : 'Local State');
  if (!existsSync(list)) return [];
  const files = isFirefox ? ['places.sqlite'] : ['History', 'Bookmarks'];
  try {
    const content = await readFile(list, 'utf8');
    return (isFirefox ? readProfilesIni(content) : readLocalState(content))
      .filter(({ profileName: name }) =>
        files.some((file) => existsSync(join(folderOf(browser, folder, name), file))),
      )
      .map((profile) => ({ ...profile, profileName: folder.prefix + profile.profileName }));
  } catch (error) {
    const text = isFirefox
      ? 'Failed to parse Firefox profiles.ini'
      : 'Failed to parse Chromium local state';
    log.warnRemoteNoPii(text, error);
    return [];
  }
}

export function readProfilesIni(content: string): BrowserProfile[] {
  const sections: Map<string, string>[] = [];
  for (const line of content.split(/\r?\n/)) {
    const equals = line.indexOf('=');
    if (line.trim().startsWith('[')) sections.push(new Map());
    else if (equals >= 0) {
      sections.at(-1)?.set(line.slice(0, equals).trim(), line.slice(equals + 1).trim());
    }
  }
  return sections.flatMap((section) => {
    const userName = section.get('Name');
    const profileName = section.get('Path')?.split(/[/\\]/).at(-1);
    return userName && profileName ? [{ profileName, userName }] : [];
  });
}

export function readLocalState(content: string): BrowserProfile[] {
  const state: unknown = JSON.parse(content);
  const profile = isRecord(state) ? state.profile : undefined;
  const cache = isRecord(profile) ? profile.info_cache : undefined;
  return Object.entries(isRecord(cache) ? cache : {}).map(([profileName, info]) => {
    const textOf = (key: string) => {
      const value = isRecord(info) ? info[key] : undefined;
      return typeof value === 'string' && value ? value : undefined;
    };
    return {
      profileName,
      userName: textOf('gaia_name') ?? textOf('name') ?? '',
      userEmail: textOf('user_name'),
      userAvatar: textOf('last_downloaded_gaia_picture_url_with_size'),
    };
  });
}
