import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { configFolder } from '#runtime/linux/standard-folders.ts';
import type { BrowserKey } from '../contract.ts';

export const supportedBrowsers = ['chrome', 'edge', 'firefox'] as const satisfies BrowserKey[];

/** A folder in which a browser keeps the data of all its profiles. */
export interface BrowserFolder {
  path: string;
  /** Stands before the names of its profiles, which other folders may have as well. */
  prefix: string;
}

/** What the places depend on. */
export interface Machine {
  platform: NodeJS.Platform;
  home: string;
  environment: Readonly<Record<string, string | undefined>>;
}

export const thisMachine = (): Machine => ({
  platform: process.platform,
  home: (process.platform !== 'win32' && process.env.HOME) || homedir(),
  environment: process.env,
});

/** The folders of the browser that are there. */
export function findBrowserFolders(browser: string, machine = thisMachine()): BrowserFolder[] {
  return possibleFolders(browser, machine).filter(({ path }) => existsSync(path));
}

/** A folder keeps its prefix, whichever others are there: settings hold the names of profiles. */
export function possibleFolders(
  browser: string,
  { platform, home, environment }: Machine,
): BrowserFolder[] {
  if (!isSupported(browser)) return [];
  if (platform === 'darwin') {
    return [{ path: join(home, 'Library/Application Support', macFolders[browser]), prefix: '' }];
  }
  if (platform === 'win32') {
    return [{ path: join(home, 'AppData', windowsFolders[browser]), prefix: '' }];
  }
  return Object.entries(linuxFolders[browser]).map(([prefix, path]) => ({
    path: path.startsWith('.config/')
      ? join(configFolder({ HOME: home, ...environment }), path.slice('.config/'.length))
      : join(home, path),
    prefix,
  }));
}

function isSupported(browser: string): browser is BrowserKey {
  return supportedBrowsers.some((name) => name === browser);
}

const macFolders: Readonly<Record<BrowserKey, string>> = {
  chrome: 'Google/Chrome',
  edge: 'Microsoft Edge',
  firefox: 'Firefox',
};

const windowsFolders: Readonly<Record<BrowserKey, string>> = {
  chrome: 'Local/Google/Chrome/User Data',
  edge: 'Local/Microsoft/Edge/User Data',
  firefox: 'Roaming/Mozilla/Firefox',
};

/** Folders by prefix: programs from snap and flatpak have a home of their own. */
const linuxFolders: Readonly<Record<BrowserKey, Readonly<Record<string, string>>>> = {
  chrome: {
    '': '.config/google-chrome',
    'chromium/': '.config/chromium',
    'chromium-snap/': 'snap/chromium/common/chromium',
    'chrome-flatpak/': '.var/app/com.google.Chrome/config/google-chrome',
    'chromium-flatpak/': '.var/app/org.chromium.Chromium/config/chromium',
  },
  edge: {
    '': '.config/microsoft-edge',
    'edge-flatpak/': '.var/app/com.microsoft.Edge/config/microsoft-edge',
  },
  firefox: {
    '': '.mozilla/firefox',
    'firefox-config/': '.config/mozilla/firefox',
    'firefox-snap/': 'snap/firefox/common/.mozilla/firefox',
    'firefox-flatpak/': '.var/app/org.mozilla.firefox/.mozilla/firefox',
  },
};
