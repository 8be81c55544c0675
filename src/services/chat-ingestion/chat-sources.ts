import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { configFolder } from '#runtime/linux/standard-folders.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { BrowserKey } from '#services/browser-data/contract.ts';
import { type Machine, thisMachine } from '#services/browser-data/profiles/browser-folders.ts';
import { chosenProfiles } from '#services/browser-data/profiles/chosen-profiles.ts';
import { findProfileFolder } from '#services/browser-data/profiles/installed-browsers.ts';

/** One place where the chat app keeps its state. */
export interface ChatSource {
  /** Names it in the settings and in what was read from it. */
  key: string;
  /** The folder of its IndexedDB stores. It may be missing. */
  folder: string;
}

const desktopKey = 'desktopSlackApp';

const log = tagged('slack-ingest');

/** The places that the user has chosen, each once. */
export async function listChatSources(
  setting: Readonly<Record<string, unknown>>,
): Promise<ChatSource[]> {
  const folders = setting[desktopKey] === true ? await desktopAppFolders() : [];
  const desktop = [...new Set(folders)].map((folder) => ({ key: desktopKey, folder }));
  const chosen = chosenProfiles(setting);
  const inBrowsers = (['chrome', 'edge'] satisfies BrowserKey[]).flatMap((browser) =>
    (chosen[browser] ?? []).flatMap((profile) => {
      const folder = findProfileFolder(browser, profile);
      return folder ? [{ key: `${browser}:::${profile}`, folder: join(folder, 'IndexedDB') }] : [];
    }),
  );
  return [...desktop, ...inBrowsers];
}

export async function desktopAppFolders(
  { platform, home, environment }: Machine = thisMachine(),
): Promise<string[]> {
  const inFolder = (...path: string[]) => join(...path, 'Slack', 'IndexedDB');
  if (platform === 'darwin') return [inFolder(home, 'Library/Application Support')];
  if (platform !== 'win32') {
    return [
      inFolder(configFolder({ HOME: home, ...environment })),
      inFolder(home, 'snap/slack/current/.config'),
      inFolder(home, '.var/app/com.slack.Slack/config'),
    ];
  }
  const { APPDATA, LOCALAPPDATA } = environment;
  const packages = LOCALAPPDATA ? await listStorePackages(join(LOCALAPPDATA, 'Packages')) : [];
  return [
    ...(APPDATA ? [inFolder(APPDATA)] : []),
    ...packages.flatMap((path) => [
      inFolder(path, 'LocalCache/Roaming'),
      inFolder(path, 'LocalState'),
    ]),
  ];
}

/** Folders of apps from the store of Windows, which have places of their own. */
async function listStorePackages(folder: string): Promise<string[]> {
  try {
    const names = await readdir(folder);
    return names.filter((name) => /slack/i.test(name)).map((name) => join(folder, name));
  } catch (error) {
    log.warnRemoteNoPii('Unable to enumerate Slack MSIX packages', error);
    return [];
  }
}
