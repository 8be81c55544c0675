import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { createTokenCipher } from '#services/vesk-auth/token-cipher.ts';
import { createApiService } from './api-service.ts';
import { setStagingStorage } from './staging-token.ts';

export interface ApiWorkerParameters {
  /** Path of the local database. */
  sqlitedb: string;
  /** From `loadTokenKey`. */
  tokenKey: string;
}

/** Main function of the worker that calls the cloud. */
export default async function startApiWorker({
  sqlitedb,
  tokenKey,
}: ApiWorkerParameters): Promise<void> {
  setStagingStorage({
    open: async () => (await openKvStorage(sqlitedb))('hvk-api'),
    cipher: createTokenCipher(tokenKey),
  });
  await startService('hvk-api', () => createApiService(), 'fatal');
}
