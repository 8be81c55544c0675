import { afterEach, expect, test, vi } from 'vitest';
import { desktopClient } from '#cloud/oauth/clients.ts';
import { signIn } from '#cloud/sign-in.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { createStorage, testCipher } from '#services/vesk-auth/testing/start-auth.ts';
import { getStagingAccessToken, setStagingStorage } from './staging-token.ts';

vi.setConfig({ testTimeout: 60_000 });

const minute = 60_000;
const settings = { ...buildSettings };

afterEach(() => void Object.assign(buildSettings, settings));

test('a token that is about to expire is renewed and kept unreadable', async () => {
  const cloud = await startCloud({ clients: [{ ...desktopClient, secret: 'known' }] });
  const { refreshToken } = await signIn(cloud);
  const storage = await createStorage();
  setStagingStorage({ open: async () => storage, cipher: testCipher });
  expect(await getStagingAccessToken()).toBeUndefined();

  Object.assign(buildSettings, {
    cloudOrigin: cloud.origin,
    stagingClientId: 'vesk-desktop',
    stagingClientSecret: 'known',
    stagingRefreshToken: refreshToken,
  });
  const token = await getStagingAccessToken();
  expect(token).toBeTruthy();
  const stored = JSON.stringify(await storage.getAll());
  expect(stored).toContain('stagingAuth');
  expect(stored).not.toContain(token);
  expect(await getStagingAccessToken()).toBe(token);
  await cloud.close();
});

test.each([
  ['good for 11 minutes', 11, 'any'],
  ["that can't be renewed without credentials", 9, ''],
  ["that the cloud doesn't renew", 9, 'any'],
])('a token %s is answered as it is', async (_, minutes, stagingClientSecret) => {
  const stagingAuth = {
    accessToken: 'old',
    refreshToken: 'r',
    accessTokenExpiresAt: Date.now() + minutes * minute,
  };
  const storage = await createStorage({ stagingAuth });
  setStagingStorage({ open: async () => storage, cipher: testCipher });
  // Nobody answers there.
  const cloudOrigin = 'http://127.0.0.1:9';
  Object.assign(buildSettings, { cloudOrigin, stagingClientId: 'id', stagingClientSecret });
  expect(await getStagingAccessToken()).toBe('old');
});
