/*
 * Runs the flag service against a test cloud, then checks its parts alone: both adapters, the
 * attributes and the ids found in rules. The first test is one long story in which each step
 * builds on the state that the last one left, up to the closing of the cloud. The adapter tests
 * after it answer the requests themselves.
 */
import { BehaviorSubject, firstValueFrom, of } from 'rxjs';
import { filter } from 'rxjs/operators';
import { afterAll, expect, test, vi } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { ConnectionLostError } from '#mesh/error-classes.ts';
import { get, getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { buildExperimentAttributes } from './experiment-attributes.ts';
import { ExperimentKitAdapter } from './experiment-kit-adapter.ts';
import { QuenmarFlagAdapter } from './quenmar-flag-adapter.ts';
import { startExperimentationService } from './start-experimentation-service.ts';
import { extractTargetedUserIds } from './targeted-user-ids.ts';

const flag = 'vesk_2026_02_18_cowork';
const environment = { version: '1.0.0', platform: 'linux', buildChannel: 'test' } as const;

const cloud: Cloud = await startCloud();
// The first test closes it, unless that fails before.
afterAll(() => cloud.close().catch(() => {}));
// Has to come before the first kit is created, because a kit takes its host at that moment.
setCloudOrigin(cloud.origin);

/**
 * Hands the current account to each new subscriber at once; `next` plays a change of the account.
 */
const account = new BehaviorSubject<Account | undefined>({ account_id: 'a', locale: 'en' });
const getInstallId = vi.fn(async () => 'install');
const others = startTestProcess();
others.provide('vesk-auth', {
  listenForAccount: () => account,
  getInstallId,
  getSessionId: async () => 'session',
});
others.provide('feature-ring-settings', {
  listenForFeatureRingSettings: () =>
    of({ default: { id: 'lts', displayName: 'LTS' }, rings: [], lastFetchedMs: 0 }),
});

test('flags follow the cloud, the user and what is set by hand, and outlive a lost cloud', async () => {
  // The storage stays at hand here so that the last step can read what the service wrote.
  const stored = (await openKvStorage(':memory:'))('flags');
  const start = () => startExperimentationService(environment, new LargeKvStore(stored));
  await startService('experimentation', start, 'nonFatal');
  const flags = getp('experimentation');
  // Resolves at the first match, whether that is the current value or a later one. A value that
  // never comes shows as a timeout.
  const valueIs = (expected: unknown) =>
    firstValueFrom(
      get('experimentation')
        .listenForFeatureValue(flag)
        .pipe(filter((value) => value === expected)),
    );

  await valueIs(true);
  expect(await flags.getCachedOrFetchFeatureValue('test_feature_ring_lts')).toBe(true);

  // Nobody asks again: the switch itself reaches the application.
  await cloud.control.setFlag(flag, 'OFF', [{ condition: { locale: 'ja' }, force: 'V1' }]);
  // The account's locale is still 'en', so the rule for 'ja' does not match and the default holds.
  await valueIs('OFF');
  // The sign-in worker may end at any time, and comes back.
  getInstallId.mockRejectedValueOnce(new ConnectionLostError('vesk-auth'));
  account.next({ account_id: 'a', locale: 'ja' });
  // Now the locale matches the rule, and the one rejected call for the install id must not keep
  // the value from coming.
  await valueIs('V1');

  await flags.setFeatureOverride(flag, 'V2');
  await valueIs('V2');
  const records = await flags.getAllCachedOrFetchFeatureFlags();
  // The cloud's value and the one set by hand stay side by side, which lets the reset below return
  // to 'V1'.
  expect(records.find((record) => record.featureName === flag)).toMatchObject({
    value: 'V1',
    overrideValue: 'V2',
  });
  await flags.resetAllFeatureOverrides();
  await valueIs('V1');

  await cloud.close();
  // Whoever asks for a refresh learns of the failure, while listeners keep the last value.
  await expect(flags.refreshAllFeatureValues()).rejects.toThrow();
  await valueIs('V1');
  // Polls, because the write to the storage may come later than the value that listeners get.
  await vi.waitFor(async () => expect(await stored.get('served')).toContain('"V1"'), 20_000);
});

test.each(['{}', '[]', '{"features":{}}', 'null'])(
  'the answer %s has no flags: a failure, and no change that asks for the next',
  async (answer) => {
    // Builds a new response for each request, since a body can be read only once.
    const requests = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation(async () => new Response(answer));
    const kit = new ExperimentKitAdapter('key', {}, false);
    const changed = vi.fn();
    kit.changes$.subscribe(changed);
    const record = { featureName: flag, source: kit.source, overrideValue: 'V1' } as const;
    await expect(kit.fetchFeatureValues([record])).rejects.toThrow('no feature flags');
    // This calls the renderer too, which must not take it for new definitions.
    await kit.setAttributes({ locale: 'ja' });
    await expect(kit.fetchFeatureValues([record])).rejects.toThrow('no feature flags');
    expect(changed).not.toHaveBeenCalled();
    // The constructor has already begun a load, and the first call joins it. So it is two
    // requests, not three.
    expect(requests).toHaveBeenCalledTimes(2);
    kit.destroy();
    requests.mockRestore();
  },
);

test('an answer that was asked for is no change that asks for the next', async () => {
  const kit = new ExperimentKitAdapter('key', {}, false);
  const changed = vi.fn();
  kit.changes$.subscribe(changed);
  const record = { featureName: flag, source: kit.source } as const;
  // The first round joins the load that the constructor began, the second starts its own. Each
  // brings a new object of definitions while a refresh is running, so the renderer stays silent.
  for (const variant of ['V1', 'V2']) {
    const definitions = { features: { [flag]: { defaultValue: variant } } };
    const requests = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation(async () => Response.json(definitions));
    expect(await kit.fetchFeatureValues([record])).toMatchObject([{ value: variant }]);
    requests.mockRestore();
  }
  expect(changed).not.toHaveBeenCalled();
  kit.destroy();
});

test('an account is described by hashes, and only a test account by its address', async () => {
  const attributes = await buildExperimentAttributes(
    'device',
    'session',
    {
      account_id: 'id',
      email: 'maya.lindqvist@test.havlund.example',
      public_account_id: Buffer.from('public').toString('base64'),
    },
    'lts',
  );
  // This account has no team, and the missing id stays undefined instead of becoming a hash of
  // nothing.
  expect(attributes).toMatchObject({
    public_user_id: 'public',
    secure_id: expect.stringMatching(/^[0-9a-f]{64}$/),
    secure_email: expect.any(String),
    secure_email_suffix: expect.any(String),
    secure_team_id: undefined,
    employee: false,
  });
  // Not a test account: the address as a whole gets no hash, but its domain still does.
  const other = { account_id: 'id', email: 'a@b.example' };
  const { secure_email, secure_email_domain } = await buildExperimentAttributes('', '', other, '');
  expect(secure_email).toBeUndefined();
  expect(secure_email_domain).toEqual(expect.any(String));
});

// Ids are gathered from nested conditions and from those of parents, even where the rule excludes
// the user, as with 'c'. Other attributes do not count, a null rule is passed over, and no ids at
// all give undefined, not an empty list.
test.each([
  [undefined, undefined],
  [{ defaultValue: true }, undefined],
  [{ rules: [{ condition: { public_user_id: 'a' } }] }, ['a']],
  [
    {
      rules: [
        {
          condition: { $or: [{ public_user_id: { $in: ['a', 'b'] } }, { locale: 'ja' }] },
          parentConditions: [{ condition: { $not: { public_user_id: 'c' } } }],
        },
      ],
    },
    ['a', 'b', 'c'],
  ],
  [{ rules: [null] }, undefined],
])('the rules of %j name %j', (definition, ids) => {
  expect(extractTargetedUserIds(definition)).toEqual(ids);
});

test('flags of the cloud’s own keep their value where it says nothing, and are off without it', async () => {
  const callApiV2 = vi.fn();
  const adapter = new QuenmarFlagAdapter({ callApiV2 });
  const records = ['x', 'y'].map((featureName) => ({
    featureName,
    source: 'quenmar' as const,
    value: 'before',
  }));

  callApiV2.mockResolvedValueOnce({ assignments: [{ feature: 'x', variant: 'ON' }] });
  // The second call arrives while the first is under way and gets the very same array, although it
  // passed no records.
  const [first, joined] = await Promise.all([
    adapter.fetchFeatureValues(records),
    adapter.fetchFeatureValues([]),
  ]);
  // The answer names 'x' alone, so 'y' keeps the value it came with.
  expect(first.map(({ value }) => value)).toEqual(['ON', 'before']);
  expect(joined).toBe(first);

  // A failed request does not reject here, unlike in the other adapter: the flags turn 'OFF', and
  // 'before' is not kept.
  callApiV2.mockRejectedValueOnce(new Error('offline'));
  const off = await adapter.fetchFeatureValues(records);
  expect(off.map(({ value }) => value)).toEqual(['OFF', 'OFF']);
});
