/*
 * Runs the real onboarding and continuous-onboarding services against an in-memory database and a
 * fake API whose metadata is a plain map. The tests switch accounts through `ids`, cut the
 * connection through `isOnline`, and then look at the answers, the map and the recorded API calls.
 * The services are started once and shared by the tests, so state is cleared before each one. The
 * signed-in account is not reset and carries over from test to test.
 */
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { get, getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startContinuousOnboardingService } from '#services/continuous-onboarding/start-continuous-onboarding-service.ts';
import type { AccountIds } from '#services/vesk-auth/contract.ts';
import { startOnboardingService } from './start-onboarding-service.ts';

/** The user's metadata in the cloud, and whether that answers. */
const metadata = new Map<string, string>();
/**
 * While this is false, each call to the fake API rejects with `offline`, which stands for a cloud
 * that can't be reached.
 */
let isOnline = true;
/**
 * Tells calls apart by their argument, not by their route: a list of keys under `metadata` is a
 * read, a record of texts is a write, and anything else gets an empty answer. The route is still
 * recorded, so tests can check which one was called.
 */
const routes = vi.fn(async (_route: string, argument: unknown): Promise<unknown> => {
  if (!isOnline) throw new Error('offline');
  const asked = (argument as { metadata?: string[] | Record<string, string> } | undefined)
    ?.metadata;
  if (Array.isArray(asked)) {
    return { metadata: Object.fromEntries(asked.map((key) => [key, metadata.get(key)])) };
  }
  for (const [key, value] of Object.entries(asked ?? {})) metadata.set(key, value);
  return {};
});

/**
 * A BehaviorSubject hands its current value to late subscribers, so a service that asks after
 * `next` still learns who is signed in. It begins with nobody.
 */
const ids = new BehaviorSubject<AccountIds | undefined>(undefined);
/**
 * What onboarding calls in other services is provided here, before onboarding starts below.
 */
const others = startTestProcess();
others.provide('hvk-api', { callApiV2: routes as never });
others.provide('vesk-auth', { listenForAccountIds: () => ids });

const database = await openKvStorage(':memory:');
const stacks = new LargeKvStore(database('stacks'));
const audit = { auditFirstLoginDesktop: vi.fn(), auditFirstLoginWeb: vi.fn() };
const start = () =>
  startOnboardingService({
    surface: 'desktop',
    experience: 'vesk_native',
    values: database('values'),
    stacks,
    audit,
  });
await startService('onboarding', start, 'nonFatal');
await startService('continuous-onboarding', startContinuousOnboardingService, 'nonFatal');
const onboarding = getp('onboarding');

beforeEach(async () => {
  isOnline = true;
  metadata.clear();
  await onboarding.clear();
  await stacks.clear();
});

test('who signs in after somebody else is new at once', async () => {
  ids.next({ account_id: 'first' });
  metadata.set('VESK_DESKTOP_FIRST_LOGIN_UTC_MS', '5');
  expect(await onboarding.isUsersFirstLogin()).toBe(false);
  // With the cloud emptied, only the time kept locally for the first account could still give a
  // wrong answer.
  metadata.clear();
  ids.next({ account_id: 'second' });
  // Nothing waits for the change of owner here: isUsersFirstLogin has to finish it before it
  // reads. Otherwise the 5 kept for the first account would make the second look known.
  expect(await onboarding.isUsersFirstLogin()).toBe(true);
});

test('another account starts afresh', async () => {
  ids.next({ account_id: 'first' });
  // The subscription to account ids changes the owner in the background, so the test polls until
  // the new id is stored.
  await vi.waitFor(async () => expect(await onboarding.get('userHvkId')).toBe('first'), 20_000);
  await onboarding.set('dismissedStacksBanner', true);
  // Stacks live in a store of their own, which has to be emptied along with the values.
  await stacks.set('stacksOnboardingState', '{}');

  ids.next({ account_id: 'second' });
  await vi.waitFor(async () => expect(await onboarding.get('userHvkId')).toBe('second'), 20_000);
  expect(await onboarding.get('dismissedStacksBanner')).toBe(false);
  expect(await stacks.size()).toBe(0);
});

test('of two changes at once, whoever follows hears of both', async () => {
  const seen: unknown[] = [];
  const subscription = get('onboarding')
    .onboardingValuesObservable()
    .subscribe(({ smartChipsTourStep, dismissedGetToKnow }) =>
      seen.push([smartChipsTourStep, dismissedGetToKnow]),
    );
  // Neither change waits for the other. The last values seen must hold both, so one write may not
  // overwrite the other with an older copy.
  await Promise.all([
    onboarding.set('smartChipsTourStep', 3),
    onboarding.set('dismissedGetToKnow', true),
  ]);
  await vi.waitFor(() => expect(seen.at(-1)).toEqual([3, true]), 20_000);
  subscription.unsubscribe();
});

test('the first use is told to the team and found on other machines', async () => {
  expect(await onboarding.isUsersFirstLogin()).toBe(true);
  // 25 hours ago is one hour past the limit of a day, so the first use is known and day 0 is over.
  const yesterday = Date.now() - 25 * 60 * 60_000;
  await onboarding.markVeskUserFirstUseTimestamp(yesterday);
  expect(audit.auditFirstLoginDesktop).toHaveBeenCalledWith(yesterday);
  expect(metadata.get('VESK_DESKTOP_FIRST_LOGIN_UTC_MS')).toBe(String(yesterday));
  expect(await onboarding.isUsersFirstLogin()).toBe(false);
  expect(await onboarding.isUsersDay0()).toBe(false);
});

test('what the cloud holds stays when it can’t be read', async () => {
  metadata.set('VESK_USER_ONBOARDING_STATE', '"ADMIN:COMPLETE"');
  await onboarding.markVeskUserStackRecipientCompleteIfNecessary();
  isOnline = false;
  // Forgets the calls made while online, so that the check below sees just the offline attempt.
  routes.mockClear();
  await onboarding.markVeskUserStackRecipientCompleteIfNecessary();
  // A single read and no write after it shows that the failed read ended the method.
  expect(routes.mock.calls.map(([route]) => route)).toEqual(['userMetadataUserMetadataGet']);
  // This method passes the failure on instead of calling the user new, while the welcome modal
  // falls back to 100, which counts as seen.
  await expect(onboarding.isUsersFirstLogin()).rejects.toThrow('offline');
  expect(await onboarding.getLatestWelcomeModalComplete()).toBe(100);

  isOnline = true;
  expect(await onboarding.getUserOnboardingState()).toBe('ADMIN:COMPLETE');
  metadata.clear();
  await onboarding.markVeskUserStackRecipientCompleteIfNecessary();
  expect(await onboarding.getUserOnboardingState()).toBe('STACK_RECIPIENT:COMPLETE');
});

test.each([
  ['"a:b"', { variant: 'a', stage: 'b' }],
  ['"a:b:c"', { variant: '', stage: '' }],
  ['null', { variant: '', stage: '' }],
  ['7', { variant: '', stage: '' }],
])('the business-edition state %s reads as %j', async (text, state) => {
  metadata.set('VESK_QIB_ONBOARDING_STATE', text);
  expect(await onboarding.getQibOnboardingState()).toEqual(state);
});

// The first run finds no state, so it writes one and reports it.
test('a complete business-edition state is written once', async () => {
  await onboarding.markVeskUserQibOnboardingCompleteIfNecessary('team');
  routes.mockClear();
  await onboarding.markVeskUserQibOnboardingCompleteIfNecessary('team');
  // The one call is the read that finds `COMPLETE`; writing again would add a metadata write and a
  // report.
  expect(routes).toHaveBeenCalledOnce();
});

test('steps of stacks travel encoded twice, and unknown ones count as done', async () => {
  // The outer stringify turns the inner JSON into a quoted text, as the service stores it.
  // `create` 1 reads as true, `chat` 0 as false, and the absent `nuxModal` as true.
  metadata.set('VESK_ONBOARDING_STACKS_ITEMS', JSON.stringify('{"create":1,"chat":0}'));
  const state = await onboarding.getStacksOnboardingState();
  expect(state).toMatchObject({ createdStack: true, startedChat: false, seenNuxModal: true });

  await onboarding.setStacksOnboardingState({
    createdStack: true,
    startedChat: true,
    addedItem: true,
    viewedSplash: true,
    querySuggestionsTooltipDismissed: true,
    seenStackSharingInfoModal: true,
    seenNuxModal: true,
  });
  // Takes off the outer layer; the next line parses the steps themselves.
  const text = JSON.parse(metadata.get('VESK_ONBOARDING_STACKS_ITEMS') ?? '');
  expect(JSON.parse(text)).toMatchObject({ create: 1, chat: 1, nuxModal: 1 });
});

test('a checklist without progress is none', async () => {
  const checklist = getp('continuous-onboarding');
  expect(await checklist.getOnboardingChecklist('desktop')).toBeUndefined();
  // Applies to the next call only. The id `missing` has no entry in the map and is left out of the
  // result, and 2 seconds become 2000 milliseconds.
  routes.mockResolvedValueOnce({
    progression: {
      module_ids: ['a', 'missing'],
      module_map: { a: { module_id: 'a', completed_module_goals_time: 2 } },
    },
  });
  expect(await checklist.getOnboardingChecklist('desktop')).toEqual([
    { moduleId: 'a', milestoneKeys: [], isComplete: false, completedAtMs: 2000 },
  ]);
  isOnline = false;
  // Offline, marking a milestone answers false rather than rejecting.
  expect(await checklist.markChecklistMilestoneComplete(['x'])).toBe(false);
});
