import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

const fileName = 'browser-port';

/**
 * The port at which the user's own browser found us last time. Browsers keep what a page stores by
 * its port, so we try to have the same one each time.
 */
export async function readEntryPort(userDataPath: string): Promise<number | undefined> {
  const text = await readFile(join(userDataPath, fileName), 'utf8').catch(() => '');
  return Number(text) || undefined;
}

export async function writeEntryPort(userDataPath: string, port: number): Promise<void> {
  await writeFile(join(userDataPath, fileName), String(port));
}
