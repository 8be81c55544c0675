import { randomBytes } from 'node:crypto';
import { readFile, rename, writeFile } from 'node:fs/promises';
import type { HostSecrets } from '#host/host.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-auth');

/**
 * The keys that the sign-in worker encrypts tokens with, for the main process, which hands them to the
 * worker: parted by commas, the first one for new tokens. Each lies in a file that only the host's secret
 * storage can read. When that is closed, as in a session without the desktop's key store, the key stays
 * for a later start, and a second one serves this one. A lost key costs a new sign-in.
 */
export async function loadTokenKey(
  secrets: Pick<HostSecrets, 'encrypt' | 'decrypt'>,
  path: string,
): Promise<string> {
  const sparePath = `${path}.spare`;
  const key = await readKey(secrets, path);
  const spare = await readKey(secrets, sparePath);
  if (key === 'closed') {
    return isKey(spare) ? spare : createKey(secrets, sparePath);
  }
  return [key ?? (await createKey(secrets, path)), ...(isKey(spare) ? [spare] : [])].join();
}

/** "closed" for one that may be read later, undefined for none and for a lost one. */
async function readKey(
  secrets: Pick<HostSecrets, 'decrypt'>,
  path: string,
): Promise<string | 'closed' | undefined> {
  const stored = await readFile(path).catch(async (error: unknown) => {
    if (isRecord(error) && error.code === 'ENOENT') return undefined;
    if (!isRecord(error) || error.code !== 'EISDIR') throw error;
    // Somebody has put a folder there, which would keep us from writing for ever.
    log.errorRemoteNoPii('Moving a folder aside that stands where a key belongs');
    await rename(path, `${path}.${Date.now()}.corrupt`);
    return undefined;
  });
  if (!stored) return undefined;
  try {
    return await secrets.decrypt(stored);
  } catch (error) {
    const isClosed = isRecord(error) && error.code === 'ENOKEY';
    log.warnRemoteNoPii(`A key for tokens is ${isClosed ? 'out of reach' : 'lost'}`, error);
    return isClosed ? 'closed' : undefined;
  }
}

function isKey(key: string | undefined): key is string {
  return key !== undefined && key !== 'closed';
}

async function createKey(secrets: Pick<HostSecrets, 'encrypt'>, path: string): Promise<string> {
  const key = randomBytes(32).toString('base64');
  const unfinished = `${path}.tmp`;
  await writeFile(unfinished, await secrets.encrypt(key), { mode: 0o600, flush: true });
  await rename(unfinished, path);
  return key;
}
