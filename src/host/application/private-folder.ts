import { chmod, mkdir, readdir, stat } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';

/**
 * Sees to it that the folder is there and that no other user of the machine can read what is stored in
 * it. One that others use as well stays as it is: false.
 */
export async function makePrivateFolder(path: string): Promise<boolean> {
  await mkdir(path, { recursive: true, mode: 0o700 });
  if (process.platform === 'win32') return true;
  const { mode, uid } = await stat(path);
  const forOthers = 0o077;
  if ((mode & forOthers) === 0) return true;
  const writableForOthers = 0o022;
  const own = process.getuid?.();
  if (uid !== own || mode & writableForOthers || homedir().startsWith(path)) return false;
  for (const name of await readdir(path)) {
    const entry = await stat(join(path, name)).catch(() => undefined);
    if (entry && entry.uid !== own) return false;
  }
  await chmod(path, 0o700);
  return true;
}
