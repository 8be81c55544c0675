import { access } from 'node:fs/promises';

/** Whether there is anything at a path that this process may get at. */
export async function pathExists(path: string | Buffer): Promise<boolean> {
  return access(path).then(
    () => true,
    () => false,
  );
}
