import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { decideSignIn, signIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import {
  type AuthRun,
  createStorage,
  getCode,
  startAuth,
  takeTelemetry,
} from './testing/start-auth.ts';

const maya = 'maya.lindqvist@brightwater.example';
const haruka = 'haruka.ishida@brightwater.example';
const timeout = 10_000;

Object.assign(buildSettings, { accountRetryDelayMs: 10 });

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await cloud.control.clearFaults();
});
afterAll(() => cloud.close());

/** The e-mail addresses of those who were signed in, as listeners learn of them. */
function followAccounts({ main }: AuthRun): (string | undefined)[] {
  const seen: (string | undefined)[] = [];
  main
    .get('vesk-auth')
    .listenForAccount()
    .subscribe({ next: (account) => seen.push(account?.email), error: () => {} });
  return seen;
}

test('a user signs in through the browser, and no log shows the secrets', async () => {
  using run = await startAuth(cloud);
  const { auth, states, openedURLs } = run;
  const accounts = followAccounts(run);
  expect(await auth.exchangeCodeForToken(await getCode(run, maya))).toBe(true);
  await vi.waitFor(() => expect(accounts.at(-1)).toBe(maya), { timeout });
  expect(states.map(({ status }) => status)).toEqual(['in-progress', 'finishing', 'complete']);
  expect(await auth.isFreshLogin()).toBe(true);

  const secrets = await auth.getAuthenticationData();
  expect(secrets).toMatchObject({ uid: '4100001', accountId: 'account-maya-lindqvist' });
  expect(secrets?.accessTokenExpiresAt).toBeGreaterThan(Date.now());
  const { lines } = await takeTelemetry();
  const logged = JSON.stringify(lines);
  expect(logged).toContain('emitAuthenticationState');
  for (const secret of [secrets?.accessToken, secrets?.refreshToken, openedURLs[0]]) {
    expect(logged).not.toContain(secret ?? 'missing');
  }
});

test('the address of the sign-in tells the cloud where the user comes from', async () => {
  const storage = await createStorage({ installId: 'i1', forceReauthentication: true });
  using run = await startAuth(cloud, { storage });
  const { auth, openedURLs } = run;
  await auth.authenticate();
  await auth.authenticate({ next: 'é' });
  const queries = openedURLs.map((url) => new URL(url).search);
  const origin =
    '&_net=i1&utm_source=product&utm_medium=vesk_desktop&registration_reason=vesk_self_serve';
  expect(queries[0]?.endsWith(`${origin}&force_reauthentication=true`)).toBe(true);
  expect(queries[1]?.endsWith(origin)).toBe(true);
  const states = queries.map((query) => new URLSearchParams(query).get('state'));
  expect(states).toEqual([await auth.getSessionId(), btoa('{"next":"é"}')]);
  await expect(auth.authenticate({ next: '日本' })).rejects.toThrow();
});

test('a link that is delivered again is redeemed once', async () => {
  using run = await startAuth(cloud);
  const code = await getCode(run, maya);
  const requests = vi.spyOn(globalThis, 'fetch');
  const exchange = () => run.auth.exchangeCodeForToken(code);
  expect(await Promise.all([exchange(), exchange()])).toEqual([true, true]);
  expect(await exchange()).toBe(true);
  const redeemed = requests.mock.calls.filter(([url]) => String(url).endsWith('/oauth2/token'));
  expect(redeemed).toHaveLength(1);
});

test('who has opened two pages may go on in either; once signed in, the other one changes nothing', async () => {
  using run = await startAuth(cloud);
  const { auth, openedURLs } = run;
  await Promise.all([auth.authenticate(), auth.authenticate()]);
  const allow = async (url = '', allowAs = maya) => {
    const link = await decideSignIn(url, { allowAs });
    return auth.exchangeCodeForToken(new URL(link).searchParams.get('code') ?? '');
  };
  expect(await allow(openedURLs[0])).toBe(true);
  expect(await allow(openedURLs[1], haruka)).toBe(false);
  expect((await auth.getCurrentAccount())?.email).toBe(maya);
});

test('a sign-in that fails says why, and the same link may still work', async () => {
  using run = await startAuth(cloud);
  const { auth, states } = run;
  expect(await auth.exchangeCodeForToken('code')).toBe(false);
  const code = await getCode(run, maya);
  await cloud.control.setFault('/oauth2/token', {
    kind: 'refuse',
    status: 503,
    tag: 'busy',
    times: 1,
  });
  expect(await auth.exchangeCodeForToken(code)).toBe(false);
  vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('fetch failed'));
  expect(await auth.exchangeCodeForToken(code)).toBe(false);
  expect(states.flatMap((state) => (state.status === 'error' ? state.error : []))).toEqual([
    'authentication-not-in-progress',
    'invalid-response',
    'could-not-verify-token',
  ]);
  expect(await auth.exchangeCodeForToken(code)).toBe(true);
});

test('a user who refuses in the browser ends the sign-in that they began, and no other', async () => {
  using run = await startAuth(cloud);
  const { auth, states } = run;
  await auth.endRefusedSignIn();
  expect(states).toEqual([]);
  await auth.authenticate();
  await auth.endRefusedSignIn();
  await vi.waitFor(
    () => expect(states.at(-1)).toEqual({ status: 'error', error: 'refused-by-user' }),
    { timeout },
  );
});

test('whoever signs in next is never taken for the former user', async () => {
  using run = await startAuth(cloud);
  const { auth } = run;
  const accounts = followAccounts(run);
  await auth.exchangeCodeForToken(await getCode(run, maya));
  await vi.waitFor(() => expect(accounts.at(-1)).toBe(maya), { timeout });
  await auth.exchangeCodeForToken(await getCode(run, haruka));
  expect((await auth.getCurrentAccount())?.email).toBe(haruka);
  await vi.waitFor(() => expect(accounts.at(-1)).toBe(haruka), { timeout });
  const others = accounts.slice(accounts.lastIndexOf(maya) + 1);
  expect(others[0]).toBeUndefined();

  await auth.migrateFromExternalManagement({ ...(await signIn(cloud)), emitCompletion: true });
  await vi.waitFor(() => expect(accounts.at(-1)).toBe(maya), { timeout });
});

test('a sign-in that was cut off before the account arrived goes on at the next start', async () => {
  const storage = await createStorage({ ...(await signIn(cloud)) });
  const busy = { kind: 'refuse', status: 503, tag: 'busy' } as const;
  await cloud.control.setFault('usersGetCurrentAccount', busy);
  using run = await startAuth(cloud, { storage });
  const accounts = followAccounts(run);
  await vi.waitFor(() => expect(accounts).toEqual([undefined]), { timeout });
  await cloud.control.clearFaults();
  await vi.waitFor(() => expect(accounts.at(-1)).toBe(maya), { timeout });
  await vi.waitFor(() => expect(run.states).toEqual([{ status: 'complete' }]), { timeout });
});
