/*
 * Takes a user through the whole sign-in, with a real database in a temporary folder, and then
 * searches the files there for the tokens. The URL meant for the browser is caught and answered by
 * the test, which hands the resulting code back to the service.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { decideSignIn } from '#cloud/sign-in.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { startAuth } from './start-auth.ts';

test('the sign-in lets a user in, and no file shows the tokens', async () => {
  const cloud = await startCloud();
  await using folder = await temporaryFolder();
  Object.assign(buildSettings, { cloudOrigin: cloud.origin });
  using main = startTestProcess();
  const openedURLs: string[] = [];
  // Stands in for the browser: the service opens its sign-in page through `pelloc-utils`, and the
  // URL lands in the array.
  main.provide('pelloc-utils', { safeOpenURL: async (url) => void openedURLs.push(url) });
  await startAuth({
    sqlitedb: join(folder.path, 'local.db'),
    clientId: 'vesk-desktop',
    clientSecret: '',
    oauthRedirectURL: 'vesk://oauth-redirect',
    tokenKey: Buffer.alloc(32, 'key').toString('base64'),
  });

  const auth = main.getp('vesk-auth');
  await auth.authenticate();
  await vi.waitFor(() => expect(openedURLs).toHaveLength(1), { timeout: 20_000 });
  const email = 'maya.lindqvist@brightwater.example';
  const link = new URL(await decideSignIn(openedURLs[0] ?? '', { allowAs: email }));
  expect(await auth.exchangeCodeForToken(link.searchParams.get('code') ?? '')).toBe(true);
  expect((await auth.getCurrentAccount())?.email).toBe(email);

  const { accessToken = '-', refreshToken = '-' } = (await auth.getAuthenticationData()) ?? {};
  const names = await readdir(folder.path);
  // In latin1 each byte becomes one character, so binary files can be searched as text without
  // loss.
  const files = await Promise.all(names.map((name) => readFile(join(folder.path, name), 'latin1')));
  // Shows that the account has reached the disk and that the search finds plain text; without it,
  // the two checks below would also pass on empty files.
  expect(files.join()).toContain(email);
  expect(files.join()).not.toContain(accessToken);
  expect(files.join()).not.toContain(refreshToken);
  await cloud.close();
});
