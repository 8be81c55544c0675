/*
 * Checks who the service says is signed in, and how that changes with the cloud's answers, a new
 * locale, a team name or another back end. Many tests start from a stored account whose email
 * differs from the cloud's, so the email alone tells where an answer came from. Streams are
 * gathered into arrays that grow while the test runs, and `vi.waitFor` polls them. Limits and
 * mocks are put back after each test, while the cloud is shared.
 */
import type { Observable } from 'rxjs';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { signIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { createStorage, runAs, startAuth } from './testing/start-auth.ts';

const maya = 'maya.lindqvist@brightwater.example';
const former = 'maya.berg@brightwater.example';
const timeout = 10_000;
const limits = { ...buildSettings };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterEach(() => {
  vi.restoreAllMocks();
  Object.assign(buildSettings, limits);
});
afterAll(() => cloud.close());

/** What a stream has given so far. */
function collect<Value>(values$: Observable<Value>): Value[] {
  const values: Value[] = [];
  // The empty error handler matters: without one, rxjs throws a stream's error later, outside the
  // test that caused it.
  values$.subscribe({ next: (value) => values.push(value), error: () => {} });
  return values;
}

/** Maya, whose account was stored when she had another name. */
async function storeSignIn() {
  const { uid, accountId, ...tokens } = await signIn(cloud);
  // The ids are those of the tokens and only the email is old, so the fetched account counts as
  // the same user.
  const currentAccount = { account_id: accountId, uid, email: former };
  return createStorage({ ...tokens, uid, accountId, currentAccount });
}

test('the stored account is there at once, and the cloud is asked once what is new', async () => {
  // The refresh is put on a timer by the first read of a stored account; with 0 it fires right
  // away.
  Object.assign(buildSettings, { accountRefreshDelayMs: 0 });
  const storage = await storeSignIn();
  const send = fetch;
  const network = Promise.withResolvers<void>();
  const requests = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    // Until the network is released, an account can only come from storage.
    await network.promise;
    return send(...request);
  });
  using run = await startAuth(cloud, { storage });
  const { auth, main } = run;
  const accounts = collect(main.get('vesk-auth').listenForAccount());
  const ids = collect(main.get('vesk-auth').listenForAccountIds());
  await vi.waitFor(() => expect(accounts).toMatchObject([{ email: former }]), { timeout });
  // This second read starts no further request: the refresh is already planned or under way, and
  // happens once in each run.
  expect((await auth.getCurrentAccount())?.email).toBe(former);

  network.resolve();
  await vi.waitFor(() => expect(accounts).toMatchObject([{}, { email: maya }]), { timeout });
  await auth.setCurrentAccountLocale('ja');
  expect(await auth.getCurrentAccount()).toMatchObject({ email: maya, locale: 'ja' });
  await vi.waitFor(() => expect(accounts).toMatchObject([{}, {}, { locale: 'ja' }]), { timeout });
  // Three accounts have passed but only one set of ids, because the stream compares just
  // `account_id` and `uid`. There is no team, hence the undefined `team_id`.
  expect(ids).toEqual([
    { uid: '4100001', account_id: 'account-maya-lindqvist', team_id: undefined },
  ]);
  expect(requests).toHaveBeenCalledTimes(1);
});

test('listeners hear once of an answer that many have asked for', async () => {
  using run = await startAuth(cloud, { storage: await storeSignIn() });
  const accounts = collect(run.main.get('vesk-auth').listenForAccount());
  await vi.waitFor(() => expect(accounts).toHaveLength(1), { timeout });
  // The five calls overlap and share one request, so the listeners get one new account and not
  // five.
  await Promise.all(Array.from({ length: 5 }, () => run.auth.getCurrentAccount(true)));
  // Serves as an end mark: once the new locale has arrived, any surplus answer from before it
  // would be in the list too.
  await run.auth.setCurrentAccountLocale('ja');
  await vi.waitFor(() => expect(accounts.at(-1)).toMatchObject({ locale: 'ja' }), { timeout });
  expect(accounts).toMatchObject([{ email: former }, { email: maya }, { email: maya }]);
});

test('an account with wrong fields is the user all the same, and can ask the cloud', async () => {
  // The number 7 comes back as the string '7', while the email, name and locale are dropped. Only
  // the two ids are left.
  const answer: object = { account_id: 'a', uid: 7, email: null, name: 'Maya', locale: 5 };
  const parts = [{ routes: { usersGetCurrentAccount: () => answer } }];
  // Disposal runs in reverse order, so the service stops before its cloud closes, even when an
  // expectation fails.
  await using stack = new AsyncDisposableStack();
  const other = stack.adopt(await startCloud({ parts }), (own) => own.close());
  const storage = await createStorage({ ...(await signIn(other)) });
  using run = await startAuth(other, { storage });
  expect(await run.auth.getCurrentAccount()).toEqual({ account_id: 'a', uid: '7' });
  expect(await run.auth.getApiV2HeadersWithAuth()).toHaveProperty('Authorization');
});

test('the team gets a new name if the cloud agrees', async () => {
  using run = await startAuth(cloud, { storage: await storeSignIn() });
  const { auth } = run;
  expect(await auth.setTeamName('')).toBe(false);
  // A refused name leads to no new fetch, so the stored email is still there. Only a success reads
  // the account again.
  expect((await auth.getCurrentAccount())?.email).toBe(former);
  expect(await auth.setTeamName('Saltwater')).toBe(true);
  expect((await auth.getCurrentAccount())?.team?.name).toBe('Saltwater');
});

test('nobody has no account, no updater and no team', async () => {
  const requests = vi.spyOn(globalThis, 'fetch');
  using run = await startAuth(cloud);
  const { auth, main } = run;
  expect(await main.getp('vesk-auth').listenForAccount()).toBeUndefined();
  expect(await auth.getCurrentAccount()).toBeUndefined();
  expect(await auth.getUpdaterId()).toBeUndefined();
  expect(await auth.setTeamName('Ours')).toBe(false);
  // With no stored account this returns before writing; otherwise an account made of nothing but a
  // locale would appear.
  await auth.setCurrentAccountLocale('ja');
  expect(await auth.getCurrentAccount()).toBeUndefined();
  expect(requests).not.toHaveBeenCalled();
});

test('the updater is known to the cloud', async () => {
  using run = await startAuth(cloud, { storage: await storeSignIn() });
  expect(await run.auth.getUpdaterId()).toEqual(expect.any(String));
});

test('an outsider who signs in is taken to production', async () => {
  runAs('production');
  const storage = await createStorage({ nzqApiEnvironment: 'stage' });
  using run = await startAuth(cloud, { storage });
  const environments = collect(run.main.get('vesk-auth').listenForApiEnvUpdates());
  await vi.waitFor(() => expect(environments).toEqual(['stage']), { timeout });
  // The tokens are handed over directly, without a code to exchange. The account that follows
  // moves the environment from `stage` to `prod`, in storage too.
  await run.auth.migrateFromExternalManagement({ ...(await signIn(cloud)), emitCompletion: true });
  await vi.waitFor(() => expect(environments).toEqual(['stage', 'prod']), { timeout });
  expect(await storage.get('nzqApiEnvironment')).toBe('prod');
  // The answer is the environment in force, not the one asked for: an outsider stays on `prod`.
  expect(await run.auth.setApiEnvironment('validation')).toBe('prod');
});

test('a developer may choose the back end, whose account counts from then on', async () => {
  runAs('development');
  const storage = await storeSignIn();
  const requests = vi.spyOn(globalThis, 'fetch');
  using run = await startAuth(cloud, { storage });
  expect(await run.auth.setApiEnvironment('validation')).toBe('validation');
  // The stored account has the former email, so this one was fetched anew after the switch.
  expect((await run.auth.getCurrentAccount())?.email).toBe(maya);
  const headers = new Headers(requests.mock.calls[0]?.[1]?.headers);
  expect(headers.get('X-Havlund-Validation')).toBe('val');
  expect(await run.auth.setApiEnvironment()).toBe('stage');
});

test('the employee override lasts until it is taken back', async () => {
  const storage = await createStorage();
  // The block ends the first run at its closing brace, so the second can know the override only
  // from storage.
  {
    using run = await startAuth(cloud, { storage });
    await run.auth.setRarorodazOverride('off');
  }
  using run = await startAuth(cloud, { storage });
  const values = collect(run.main.get('vesk-auth').listenForRarorodazOverride());
  await vi.waitFor(() => expect(values.at(-1)).toBe('off'), { timeout });
  await run.auth.clearRarorodazOverride();
  expect(await run.auth.getRarorodazOverride()).toBeUndefined();
  await vi.waitFor(() => expect(values.at(-1)).toBeUndefined(), { timeout });
});
