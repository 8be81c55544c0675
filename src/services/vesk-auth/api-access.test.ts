import { beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import type { BuildChannel } from '#runtime/environment-context.ts';
import { createStorage, runAs, startAuth } from './testing/start-auth.ts';

/** Nobody answers there. */
const cloud = { origin: 'http://127.0.0.1:9' };
const { makerEmailDomain } = buildSettings;

beforeEach(() => runAs('production'));

const outsider = { account_id: '1', email: 'ann@elsewhere.example', locale: 'fr-CA' };
const employee = { account_id: '2', email: `bo@${makerEmailDomain}`, locale: 'en' };
const client = { 'User-Agent': 'HavlundVesk/1.2.3' };
const stage = { 'X-Havlund-Backend': 'stage' };

test.each<
  [
    string,
    { channel?: BuildChannel; region?: string; stored?: Record<string, unknown>; headers: object },
  ]
>([
  ['nobody is signed in', { headers: {} }],
  ['a developer runs it', { channel: 'development', headers: stage }],
  ['it is a staging build', { channel: 'staging', headers: stage }],
  [
    'an outsider has a chosen back end',
    { stored: { currentAccount: outsider, nzqApiEnvironment: 'stage' }, headers: {} },
  ],
  [
    'an outsider tests a development build',
    { channel: 'development', stored: { currentAccount: outsider }, headers: stage },
  ],
  [
    'an employee has chosen a back end',
    {
      stored: { currentAccount: employee, nzqApiEnvironment: 'validation' },
      headers: { ...stage, 'X-Havlund-Validation': 'val' },
    },
  ],
  [
    'the account speaks a language that the application lacks',
    {
      stored: { currentAccount: { ...outsider, locale: 'de' } },
      headers: { 'Havlund-API-User-Locale': 'en' },
    },
  ],
  ['a region is set', { region: 'eu', headers: { 'X-Havlund-Destination': 'eu' } }],
  [
    'requests are traced',
    { stored: { shouldTraceRequests: true }, headers: { 'X-Havlund-Force-Request-Tracing': 1 } },
  ],
])('headers when %s', async (_, { channel = 'production', region, stored, headers }) => {
  runAs(channel);
  using run = await startAuth(cloud, { storage: await createStorage(stored), region });
  await vi.waitFor(
    async () => expect(await run.auth.getDefaultApiV2Headers()).toEqual({ ...client, ...headers }),
    { timeout: 20_000 },
  );
});

test('each kind of caller gets its credentials and no others', async () => {
  const tokens = { accessToken: 'a', refreshToken: 'r' };
  using run = await startAuth(cloud, { storage: await createStorage(tokens) });
  const { auth } = run;
  const common = { clientId: 'vesk-desktop', domain: cloud.origin, customHeaders: client };
  expect(await auth.getHavlundInitializationParameters()).toEqual({ ...common, accessToken: 'a' });
  expect(await auth.getHavlundAppAuthInitializationParameters()).toEqual({
    ...common,
    clientSecret: '',
  });
  expect(await auth.getHavlundNoneAuthInitializationParameters()).toEqual(common);
  expect(await auth.getApiV2HeadersWithAuth()).toEqual({ ...client, Authorization: 'Bearer a' });

  await auth.resetAuthenticationData();
  await expect(auth.getHavlundInitializationParameters()).rejects.toThrow('Missing access token');
  await expect(auth.getApiV2HeadersWithAuth()).rejects.toThrow('Access token is required');
  expect(await auth.getHavlundNoneAuthInitializationParameters()).toEqual(common);
});
