import { statSync } from 'node:fs';
import { rawPath } from '#runtime/linux/raw-path.ts';

/**
 * Calls back with each of these folders that has gone or is another one than before, such as that of a
 * drive that was unplugged. No watch tells that a folder has come back.
 */
export function followFolders(
  folders: readonly string[],
  intervalMs: number,
  changed: (folder: string) => void,
): Disposable {
  const known = new Map(folders.map((folder) => [folder, identityOf(folder)]));
  const timer = setInterval(() => {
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
