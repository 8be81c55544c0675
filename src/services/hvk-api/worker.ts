import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { type AuthParameters, startAuth } from '#services/vesk-auth/start-auth.ts';
import { createTokenCipher } from '#services/vesk-auth/token-cipher.ts';
import { createApiService } from './api-service.ts';
import { setStagingStorage } from './staging-token.ts';

export type ApiWorkerParameters = AuthParameters;

/**
 * Main function of the worker that talks to the cloud. Sign-in and calls both mostly wait for it, and
 * each call needs the sign-in: a thread of its own for that would take 16 MB.
 */
export default async function startApiWorker(parameters: ApiWorkerParameters): Promise<void> {
  const { sqlitedb, tokenKey } = parameters;
  setStagingStorage({
    open: async () => (await openKvStorage(sqlitedb))('hvk-api'),
    cipher: createTokenCipher(tokenKey),
  });
  await Promise.all([
    startAuth(parameters),
    startService('hvk-api', () => createApiService(), 'fatal'),
  ]);
}
