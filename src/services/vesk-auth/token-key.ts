import { randomBytes } from 'node:crypto';
import { readFile, rename, writeFile } from 'node:fs/promises';
import type { HostSecrets } from '#host/host.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-auth');

/**
 * The key that the sign-in worker encrypts tokens with, for the main process, which hands it to the
 * worker. It lies in a file that only the host's secret storage can read. Without the file, or when
 * that can't read it, there is a new key, and the user has to sign in again.
 */
export async function loadTokenKey(
  secrets: Pick<HostSecrets, 'encrypt' | 'decrypt'>,
  path: string,
): Promise<string> {
  const stored = await readFile(path).catch((error: unknown) => {
    if (isRecord(error) && error.code === 'ENOENT') return undefined;
    throw error;
  });
  if (stored) {
    try {
      return await secrets.decrypt(stored);
    } catch (error) {
      void log.warnRemoteNoPii('The key for tokens is lost', error);
    }
  }
  const key = randomBytes(32).toString('base64');
  const unfinished = `${path}.tmp`;
  await writeFile(unfinished, await secrets.encrypt(key), { mode: 0o600, flush: true });
  await rename(unfinished, path);
  return key;
}
