import { readFileSync, statSync } from 'node:fs';
import { rawPath, unreadable } from '#runtime/linux/raw-path.ts';
import { isWithin } from '../../search-folders.ts';

/**
 * Calls back with each of these folders that has gone or is another one than before, such as that of a
 * drive that was unplugged, and with each folder in them where a drive or a vault was opened or closed. No
 * watch tells of either.
 *
 * @param listMounts where such things are open now; as the system has it when absent.
 */
export function followFolders(
  folders: readonly string[],
  intervalMs: number,
  changed: (folder: string) => void,
  listMounts: () => string = readMounts,
): Disposable {
  const known = new Map(folders.map((folder) => [folder, identityOf(folder)]));
  const findMounts = () => mountsIn(folders, listMounts());
  let mounts = findMounts();
  const timer = setInterval(() => {
    const before = mounts;
    mounts = findMounts();
    for (const [id, folder] of [...before, ...mounts]) {
      if (before.has(id) !== mounts.has(id)) changed(folder);
    }
    for (const [folder, before] of known) {
      const identity = identityOf(folder);
      if (identity === before) continue;
      known.set(folder, identity);
      changed(folder);
    }
  }, intervalMs);
  return { [Symbol.dispose]: () => clearInterval(timer) };
}

/** A new folder may get the number of the last one that was deleted, but not its time. */
function identityOf(folder: string): string | undefined {
  try {
    const { dev, ino, birthtimeMs } = statSync(rawPath(folder));
    return `${dev}:${ino}:${birthtimeMs}`;
  } catch {
    return undefined;
  }
}

function readMounts(): string {
  try {
    return readFileSync('/proc/self/mountinfo', 'utf8');
  } catch {
    return '';
  }
}

/** Folders by the lines that tell of them, which begin with another number each time. */
function mountsIn(folders: readonly string[], list: string): Map<string, string> {
  const mounts = new Map<string, string>();
  for (const line of list.split('\n')) {
    const [, , , , escaped = ''] = line.split(' ');
    const path = escaped.replace(/\\(\d{3})/g, (_, code) =>
      String.fromCharCode(Number.parseInt(code, 8)),
    );
    if (!path || path.includes(unreadable) || folders.includes(path)) continue;
    if (folders.some((folder) => isWithin(folder, path))) mounts.set(line, path);
  }
  return mounts;
}
