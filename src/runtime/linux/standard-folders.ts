import { homedir } from 'node:os';
import { isAbsolute, join } from 'node:path';

type Environment = Readonly<Record<string, string | undefined>>;

/** Where this user's programs keep their settings on Linux. */
export function configFolder(environment: Environment = process.env): string {
  return environment.XDG_CONFIG_HOME || join(environment.HOME || homedir(), '.config');
}

/** Folders in which programs tell the desktop about themselves; the user's own comes first. */
export function dataFolders(environment: Environment = process.env): [string, ...string[]] {
  const own = environment.XDG_DATA_HOME || join(environment.HOME || homedir(), '.local/share');
  const shared = environment.XDG_DATA_DIRS || '/usr/local/share:/usr/share';
  return [own, ...shared.split(':').filter(isAbsolute)];
}
