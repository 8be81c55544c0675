import { existsSync, readFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { isAbsolute, join } from 'node:path';
import { configFolder } from '#runtime/linux/standard-folders.ts';
import type { HostApp } from '../../host.ts';

type Environment = NodeJS.ProcessEnv;

/** The user's folders by the names that the desktop gave them, which depend on its language. */
export function createUserFolders(environment: Environment): HostApp['path'] {
  const home = environment.HOME || homedir();
  const named = readUserFolders(join(configFolder(environment), 'user-dirs.dirs'), home);
  return (name) => {
    if (name === 'home') return home;
    if (name === 'temp') return environment.TMPDIR || tmpdir();
    const usual = join(home, name[0]?.toUpperCase() + name.slice(1));
    const folder = named.get(name) ?? (existsSync(usual) ? usual : undefined);
    // The home folder itself stands there for "there is none".
    return folder === home ? undefined : folder;
  };
}

/** Lines such as XDG_DOWNLOAD_DIR="$HOME/Downloads". */
function readUserFolders(file: string, home: string): Map<string, string> {
  const keys = { DESKTOP: 'desktop', DOCUMENTS: 'documents', DOWNLOAD: 'downloads' };
  let content = '';
  try {
    content = readFileSync(file, 'utf8');
  } catch {
    // Plain window managers have no such file.
  }
  const folders = new Map<string, string>();
  for (const [key, name] of Object.entries(keys)) {
    const value = new RegExp(`^\\s*XDG_${key}_DIR="(.*)"`, 'm').exec(content)?.[1];
    if (!value) continue;
    const path = value.replaceAll(/\\(.)/g, '$1').replace(/^\$HOME(?=\/|$)/, home);
    if (isAbsolute(path)) folders.set(name, path.replace(/(.)\/+$/, '$1'));
  }
  return folders;
}
