import { execFile } from 'node:child_process';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';

/** A release whose only file names its version, as the cloud takes it. Leaves its parts in the folder. */
export async function packRelease(folder: string, version: string): Promise<string> {
  await mkdir(join(folder, 'packed'));
  await writeFile(join(folder, 'packed/version'), version);
  const archive = join(folder, 'packed.tar.gz');
  await promisify(execFile)('tar', ['-czf', archive, '-C', join(folder, 'packed'), '.']);
  return readFile(archive, 'base64');
}
