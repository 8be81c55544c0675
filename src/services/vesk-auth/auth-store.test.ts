/*
 * Runs the store over a storage made for each test, looking at it both through the store and
 * directly underneath. Opening a second store on the same storage plays the part of a new run of
 * the application.
 */
import { expect, test } from 'vitest';
import { createAuthStore } from './auth-store.ts';
import { createStorage, testCipher } from './testing/start-auth.ts';
import { createTokenCipher, type TokenCipher } from './token-cipher.ts';

const open = (storage: Awaited<ReturnType<typeof createStorage>>, cipher: TokenCipher) =>
  createAuthStore(storage, cipher, { sessionId: 's', nzqApiEnvironment: 'prod' });

test('tokens are stored so that only the holder of the key can read them', async () => {
  // The refresh token lies there unencrypted and must still be read as it is.
  const storage = await createStorage({ refreshToken: 'stored by an earlier version' });
  const store = open(storage, testCipher);
  await store.assign({ accessToken: 'an access token', uid: '1' });
  const again = open(storage, testCipher);
  expect(await again.pick('accessToken', 'refreshToken', 'uid')).toEqual({
    accessToken: 'an access token',
    refreshToken: 'stored by an earlier version',
    uid: '1',
  });
  const stored = await storage.get('accessToken');
  expect(stored).not.toContain('an access token');

  const stranger = open(storage, createTokenCipher(Buffer.alloc(32).toString('base64')));
  // What can't be decrypted comes out of the encrypting layer as null and reaches the caller as
  // undefined.
  expect(await stranger.get('accessToken')).toBeUndefined();
  // Whoever has the key may come back.
  expect(await storage.get('accessToken')).toBe(stored);
});

test('the installation keeps its id, and each run has its own', async () => {
  const storage = await createStorage({ sessionId: 'former' });
  const store = open(storage, testCipher);
  const installId = await store.get('installId');
  expect(await store.get('sessionId')).toBe('s');
  await store.clear();
  expect(await store.pick('installId', 'sessionId')).toEqual({ installId, sessionId: 's' });
  // This store has a random default of its own, so equal ids show that the first one was stored.
  expect(await open(storage, testCipher).get('installId')).toBe(installId);
});
