import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { HavlundAuth } from '#api/havlund-auth.ts';
import { signIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { AccessTokens } from './access-tokens.ts';
import { AuthStates } from './auth-states.ts';
import { createAuthStore } from './auth-store.ts';
import { SignInPeriod } from './sign-in-period.ts';
import { createStorage, startAuth, testCipher } from './testing/start-auth.ts';
import { createTokenCipher } from './token-cipher.ts';

const maya = 'maya.lindqvist@brightwater.example';
const minute = 60_000;
const timeout = 10_000;
const limits = { ...buildSettings };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
let requests: string[];
beforeEach(() => {
  requests = [];
  const send = fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation((url, init) => {
    requests.push(new URL(String(url)).pathname);
    return send(url, init);
  });
});
afterEach(async () => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  Object.assign(buildSettings, limits);
  await cloud.control.clearFaults();
  await cloud.control.setTokenLifetime(3600);
});
afterAll(() => cloud.close());

const countRefreshes = () => requests.filter((path) => path === '/oauth2/token').length;

/** A user who signed in some time ago. */
async function storeSignIn(changes: Record<string, unknown> = {}) {
  const tokens = await signIn(cloud);
  const account = { account_id: tokens.accountId, uid: tokens.uid, email: maya };
  const storage = await createStorage({ ...tokens, currentAccount: account, ...changes });
  requests.length = 0;
  return { tokens, storage };
}

test.each([
  ['ten minutes before its end', () => Date.now() + 10 * minute, 0],
  ['nine minutes before its end', () => Date.now() + 9 * minute, 1],
  ['after its end', () => Date.now() - minute, 1],
  ['without a known end', () => 0, 0],
])('a token %s', async (_, expiresAt, refreshes) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { storage, tokens } = await storeSignIn({ accessTokenExpiresAt: expiresAt() });
  using run = await startAuth(cloud, { storage });
  const calls = Array.from({ length: 5 }, () => run.auth.getAccessToken());
  const [first, ...others] = await Promise.all(calls);
  expect(first).toBeTruthy();
  expect(others).toEqual([first, first, first, first]);
  expect(first === tokens.accessToken).toBe(refreshes === 0);
  expect(countRefreshes()).toBe(refreshes);
});

test('a token that the disk has no room for is used all the same, and written later', async () => {
  const { storage, tokens } = await storeSignIn({ accessTokenExpiresAt: 1 });
  using run = await startAuth(cloud, { storage });
  const write = vi.spyOn(storage, 'set').mockRejectedValue(new Error('database or disk is full'));
  const token = await run.auth.getAccessToken();
  expect(token).toBeTruthy();
  expect(token).not.toBe(tokens.accessToken);
  expect(await run.auth.getAccessToken()).toBe(token);
  expect(countRefreshes()).toBe(1);
  write.mockRestore();
  expect(await run.auth.getAccessToken()).toBe(token);
  expect(testCipher.decrypt(String(await storage.get('accessToken')))).toBe(token);
});

test('tokens that live for less than ten minutes are not refreshed without end', async () => {
  const { storage } = await storeSignIn({ accessTokenExpiresAt: 1 });
  await cloud.control.setTokenLifetime(9 * 60);
  using run = await startAuth(cloud, { storage });
  const token = await run.auth.getAccessToken();
  const submitted = '/2/session_management/verify_session';
  await vi.waitFor(() => expect(requests).toContain(submitted), { timeout });
  expect(await run.auth.getAccessToken()).toBe(token);
  expect(countRefreshes()).toBe(1);
});

test('a new token comes ten minutes before the old one ends, until the user leaves', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const period = new SignInPeriod();
  let answers = 0;
  const tokens = new AccessTokens({
    store: createAuthStore(await createStorage({ refreshToken: 'r' }), testCipher, {
      sessionId: 's',
      nzqApiEnvironment: 'prod',
    }),
    period,
    states: new AuthStates(),
    oauth: new HavlundAuth({
      clientId: 'app',
      domain: 'https://cloud.example',
      fetch: async () => Response.json({ access_token: `a${++answers}`, expires_in: 3600 }),
    }),
    signOut() {},
    onRefreshed() {},
    onRefused() {},
  });
  await tokens.refreshAccessToken();
  await vi.advanceTimersByTimeAsync(50 * minute - 1);
  expect(answers).toBe(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(answers).toBe(2);
  period.end();
  await vi.advanceTimersByTimeAsync(60 * minute);
  expect(answers).toBe(2);
});

test('without a network nobody is signed out, and all goes on when it is back', async () => {
  const { storage } = await storeSignIn({ accessTokenExpiresAt: 1 });
  using run = await startAuth(cloud, { storage });
  const { auth, states, logouts } = run;
  const send = vi.mocked(fetch).getMockImplementation() ?? fetch;
  const offline = new TypeError('fetch failed', { cause: { code: 'ENOTFOUND' } });
  vi.mocked(fetch).mockRejectedValue(offline);
  expect(await auth.getAccessToken()).toBeUndefined();
  expect(await auth.getCurrentAccount(true)).toBeUndefined();
  expect((await auth.getCurrentAccount())?.email).toBe(maya);
  expect(states).toEqual([{ status: 'error', error: 'could-not-refresh-token' }]);

  vi.mocked(fetch).mockImplementation(send);
  expect(await auth.getAccessToken()).toBeTruthy();
  expect(states.at(-1)).toEqual({ status: 'complete' });
  expect(logouts).toEqual([]);
});

test('a token that can’t be renewed is used until it ends', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const end = Date.now() + 9 * minute;
  const { storage, tokens } = await storeSignIn({ accessTokenExpiresAt: end });
  await cloud.control.setFault('/oauth2/token', { kind: 'refuse', status: 503, tag: 'busy' });
  using run = await startAuth(cloud, { storage });
  expect(await run.auth.getAccessToken()).toBe(tokens.accessToken);
  expect(await run.auth.getAccessToken()).toBe(tokens.accessToken);
  expect(countRefreshes()).toBe(1);
  vi.setSystemTime(end - 1);
  expect(await run.auth.getAccessToken()).toBe(tokens.accessToken);
  expect(countRefreshes()).toBe(2);
  vi.setSystemTime(end);
  expect(await run.auth.getAccessToken()).toBeUndefined();
  expect(run.logouts).toEqual([]);
});

test('an answer that comes too late for the caller is not lost', async () => {
  const { storage } = await storeSignIn({ accessTokenExpiresAt: 1 });
  using run = await startAuth(cloud, { storage });
  const { auth, states } = run;
  Object.assign(buildSettings, { tokenRefreshTimeLimitMs: 10 });
  await cloud.control.setFault('/oauth2/token', { kind: 'delay', milliseconds: 300, times: 1 });
  expect(await auth.getAccessToken()).toBeUndefined();
  await vi.waitFor(() => expect(states.at(-1)).toEqual({ status: 'complete' }), { timeout });
  expect(await auth.getAccessToken()).toBeTruthy();
  expect(countRefreshes()).toBe(1);
});

test('a user who has revoked the access is signed out once', async () => {
  const { storage, tokens } = await storeSignIn({ accessTokenExpiresAt: 1 });
  await fetch(`${cloud.origin}/2/auth/token/revoke`, {
    method: 'POST',
    headers: { authorization: `Bearer ${tokens.accessToken}` },
  });
  using run = await startAuth(cloud, { storage });
  expect(await run.auth.getAccessToken()).toBeUndefined();
  await vi.waitFor(() => expect(run.states.at(-1)).toEqual({ status: 'none' }), { timeout });
  expect(run.logouts).toEqual(['auto--invalid_grant']);
});

test('a run without the key of the tokens signs nobody out, and takes another sign-in', async () => {
  const otherKey = Buffer.alloc(32, 'other').toString('base64');
  const signedIn = createTokenCipher(otherKey);
  const { storage, tokens } = await storeSignIn();
  await storage.set('accessToken', signedIn.encrypt(tokens.accessToken));
  await storage.set('refreshToken', signedIn.encrypt(tokens.refreshToken));
  {
    using run = await startAuth(cloud, { storage });
    expect(await run.auth.getAccessToken()).toBeUndefined();
    expect(await run.auth.getCurrentAccount()).toBeUndefined();
    expect(run.logouts).toEqual([]);
  }
  const both = createTokenCipher(`${Buffer.alloc(32, 'key').toString('base64')},${otherKey}`);
  const later = createAuthStore(storage, both, { sessionId: 's', nzqApiEnvironment: 'prod' });
  expect(await later.get('refreshToken')).toBe(tokens.refreshToken);
  expect((await later.get('currentAccount'))?.email).toBe(maya);
  using run = await startAuth(cloud, { storage });
  await run.auth.migrateFromExternalManagement({ ...(await signIn(cloud)), emitCompletion: true });
  expect((await run.auth.getCurrentAccount())?.email).toBe(maya);
});

test.each([
  ['an access token', { accessToken: 'a' }, ['auto--missing_refresh_token']],
  ['an account', { currentAccount: { account_id: '1' } }, ['auto--missing_refresh_token']],
  ['nothing', {}, []],
])('%s without a refresh token is no sign-in', async (_, stored, reasons) => {
  using run = await startAuth(cloud, { storage: await createStorage(stored) });
  expect(await run.auth.refreshAccessToken()).toBe(false);
  await vi.waitFor(() => expect(run.logouts).toEqual(reasons), { timeout });
  await vi.waitFor(async () => expect(await run.auth.getCurrentAccount()).toBeUndefined(), {
    timeout,
  });
});
