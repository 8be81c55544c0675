/*
 * Signs a user in at a local cloud, puts the tokens into storage, starts the auth service on it
 * and logs out, then looks at what is left. A sign-out has to end with the user's values gone and
 * the installation's id kept, even when the cloud refuses or hangs, a request is still under way,
 * or storage fails. The tests share one cloud and write into the global `buildSettings`, so
 * faults, mocks and limits are put back after each.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { signIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { clearSignIn } from './stored-sign-in.ts';
import {
  type AuthRun,
  createStorage,
  getCode,
  startAuth,
  takeTelemetry,
} from './testing/start-auth.ts';

const maya = 'maya.lindqvist@brightwater.example';
const timeout = 10_000;
/**
 * A copy, because the tests change `buildSettings` itself; a plain reference would change along
 * with it and restore nothing.
 */
const limits = { ...buildSettings };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterEach(async () => {
  vi.restoreAllMocks();
  Object.assign(buildSettings, limits);
  await cloud.control.clearFaults();
});
afterAll(() => cloud.close());

test('signing out ends the access and forgets the user, but not the installation', async () => {
  // The sign-out goes on when the revoke runs past this limit, and the token could then outlive it
  // and fail the 401 check below.
  Object.assign(buildSettings, { signOutStepTimeLimitMs: timeout });
  const tokens = await signIn(cloud);
  const storage = await createStorage({ ...tokens, installId: 'i1', rarorodazOverride: 'on' });
  using run = await startAuth(cloud, { storage });
  const { auth, main, states } = run;
  expect(await auth.getCurrentAccount()).toBeTruthy();
  await takeTelemetry();
  // The reason is split at `--`: `user` becomes the tag `type` and `avatar_button` the tag
  // `reason` in the counter checked below.
  await main.getp('logout').logout('user--avatar_button');

  expect(await storage.getAll()).toEqual({ installId: 'i1' });
  expect(await auth.getRarorodazOverride()).toBeUndefined();
  expect(await main.getp('vesk-auth').listenForAccount()).toBeUndefined();
  expect(states.at(-1)).toEqual({ status: 'none' });
  // Asked directly with the old token, since the service has forgotten it. The 401 shows that the
  // cloud has ended the token too.
  const { status } = await fetch(`${cloud.origin}/2/users/get_current_account`, {
    method: 'POST',
    body: 'null',
    headers: { authorization: `Bearer ${tokens.accessToken}` },
  });
  expect(status).toBe(401);
  const { counters } = await takeTelemetry();
  expect(counters).toContainEqual({
    metric: { ns: 'authentication', name: 'logout' },
    value: 1,
    tags: { type: 'user', reason: 'avatar_button' },
  });
});

test.each<[string, string, (run: AuthRun) => Promise<unknown>]>([
  ['refresh', '/oauth2/token', ({ auth }) => auth.refreshAccessToken()],
  [
    'sign-in',
    '/oauth2/token',
    async (run) => run.auth.exchangeCodeForToken(await getCode(run, maya)),
  ],
  ['look at the account', '/2/users/get_current_account', ({ auth }) => auth.getCurrentAccount()],
])('a %s under way brings nobody back', async (_, slowPath, work) => {
  const storage = await createStorage({ ...(await signIn(cloud)) });
  await cloud.control.setFault('authTokenRevoke', { kind: 'refuse', status: 503, tag: 'busy' });
  // Taken before the spy is set: calling `fetch` by name inside the mock would call the mock again
  // without end.
  const send = fetch;
  const signedOut = Promise.withResolvers<void>();
  const requests = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    // Only the request under test waits. The revoke passes, so that the logout can finish while
    // the other is held back.
    if (String(url).endsWith(slowPath)) await signedOut.promise;
    return send(url, init);
  });
  using run = await startAuth(cloud, { storage });
  // Not awaited yet: it can't settle before `signedOut` is resolved, which happens after the
  // logout.
  const result = work(run);
  await vi.waitFor(() => expect(requests.mock.calls.join()).toContain(slowPath), { timeout });
  await run.main.getp('logout').logout('user--avatar_button');
  signedOut.resolve();
  expect(await result).toBeFalsy();
  expect(await storage.getAll()).toEqual({ installId: await run.auth.getInstallId() });
});

test('a cloud that never answers keeps no tokens here', async () => {
  Object.assign(buildSettings, { signOutStepTimeLimitMs: 10 });
  await cloud.control.setFault('authTokenRevoke', { kind: 'hang' });
  const storage = await createStorage({ ...(await signIn(cloud)) });
  using run = await startAuth(cloud, { storage });
  await run.main.getp('logout').logout('user--avatar_button');
  expect(Object.keys((await storage.getAll()) ?? {})).toEqual(['installId']);
});

test('a disk that is too full to delete anything keeps nobody signed in', async () => {
  const storage = await createStorage({ ...(await signIn(cloud)) });
  const remove = vi.spyOn(storage, 'delete').mockRejectedValue(new Error('disk is full'));
  // The first clearing fails, `makeRoom` brings the real `delete` back, and the second clearing
  // succeeds. Without that second success `none` would not be announced.
  const makeRoom = async () => remove.mockRestore();
  using run = await startAuth(cloud, { storage, makeRoom });
  await run.main.getp('logout').logout('user--avatar_button');
  expect(Object.keys((await storage.getAll()) ?? {})).toEqual(['installId']);
  expect(run.states.at(-1)).toEqual({ status: 'none' });
});

test('a damaged value keeps nobody signed in', async () => {
  const storage = await createStorage({ installId: 'i1', accessToken: 'a' });
  // Only `getAll` is replaced; the other methods still work on the same storage, which the next
  // line reads with the real `getAll`.
  await clearSignIn({ ...storage, getAll: () => Promise.reject(new SyntaxError()) });
  expect(await storage.getAll()).toEqual({ installId: 'i1' });
});
