/*
 * Opens the local database and starts the `vesk-auth` service on its sign-in namespace, with a
 * config built from the caller's credentials. The token key goes into the cipher and is not itself
 * part of that config.
 */
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import * as logoutClient from '#services/logout/client.ts';
import { startAuthService } from './auth-service.ts';
import { freeRoom, reserveRoom } from './reserved-room.ts';
import { getRttSignature } from './session-binding/rtt-signature.ts';
import { signInNamespace } from './stored-sign-in.ts';
import { createTokenCipher } from './token-cipher.ts';

export interface AuthParameters {
  /** Path of the local database. */
  sqlitedb: string;
  clientId: string;
  clientSecret: string;
  oauthRedirectURL: string;
  /** The key that `loadTokenKey` gives. */
  tokenKey: string;
}

/** Starts the sign-in with all that it needs of its process. */
export async function startAuth({
  sqlitedb,
  tokenKey,
  ...credentials
}: AuthParameters): Promise<void> {
  await startService(
    'vesk-auth',
    async () => {
      const storage = await openKvStorage(sqlitedb);
      // For `local.db` this is `local.db.room`, in the same folder as the database.
      const room = `${sqlitedb}.room`;
      // Not awaited, so the start doesn't wait for the file.
      void reserveRoom(room);
      const config = {
        ...credentials,
        cipher: createTokenCipher(tokenKey),
        openURL: (url: string) => getp('pelloc-utils').safeOpenURL(url),
        getRttSignature: () => getRttSignature(),
        // Called by the sign-out when clearing the store has failed, just before its second and
        // last try.
        makeRoom: () => freeRoom(room),
      };
      return startAuthService(storage(signInNamespace), config, logoutClient);
    },
    'fatal',
  );
}
