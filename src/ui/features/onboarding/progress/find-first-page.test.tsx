/*
 * Tests where a user begins after signing in, and how progress on this machine and in the cloud
 * keep in step. The fake services read and write a few module variables, so what one call stores
 * is what the next one finds, as with a real cloud. Local storage is real and is emptied before
 * each test. Writes to the cloud run in the background, which is why many expectations wait for
 * their result.
 */
import { QueryClient } from '@tanstack/react-query';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useOnboardingPlan } from '../flow/use-onboarding-plan.ts';
// The module comes late, which would count as time of a test.
import '../introduction/is-introduction-due.ts';
import { beginOnboarding } from './begin-onboarding.ts';
import { offeredBrowser } from './default-browser.ts';
import { findFirstPage } from './find-first-page.ts';
import { isSettled, keepEnd, readPlan, settle } from './progress-here.ts';
import { resetOnboarding, storeCompletion } from './store-stage.ts';

const account: Account = { account_id: 'zoe' };
/**
 * Months count from zero, so 9 is October. The time has to lie before chatForwardSince for its
 * user to count as long-standing.
 */
const long = Date.UTC(2025, 9, 6);
let state = { variant: '', stage: '' };
let firstLogin: number | undefined;
let metadata: Record<string, string> = {};
/**
 * Derived from the same variable as getFirstLoginTime, so the two answers can't contradict each
 * other: no time means a newcomer.
 */
const isUsersFirstLogin = vi.fn(async () => !firstLogin);
const markComplete = vi.fn(async (variant: string) => {
  state = { variant, stage: 'COMPLETE' };
});

/**
 * Who the cloud says is signed in. It can differ from the account that a test passes in, as when
 * somebody else has signed in while a completion was still waiting.
 */
let signedIn = account;
const getCurrentAccount = vi.fn(async () => signedIn);

const main = startTestProcess();
main.provide('vesk-auth', { getCurrentAccount });
main.provide('onboarding', {
  getQibOnboardingState: async () => state,
  setQibOnboardingState: async (next) => {
    state = next;
  },
  markVeskUserQibOnboardingCompleteIfNecessary: markComplete,
  isUsersFirstLogin,
  getFirstLoginTime: async () => firstLogin,
  resetVeskUserFirstUseTimestamp: async () => {
    firstLogin = undefined;
  },
  // A failed expectation in here is caught and logged by noteFirstUse. It shows only because
  // firstLogin then stays unset, which the first test waits for.
  markVeskUserFirstUseTimestamp: async () => {
    // Whoever quits before this is still new.
    expect(readPlan('zoe')).toBeDefined();
    firstLogin = Date.now();
  },
});
main.provide('onboarding-surveys', { getOnboardingSurveyResponse: async () => [] });
main.provide('user-metadata', { getUserMetadata: async () => metadata });
main.provide('pelloc-browser-data', {
  // Chrome is installed but has no profiles, while Firefox has one. With "chrome" as the system's
  // answer below, the offered browser has to fall through to Firefox.
  getInstalledBrowsersAndProfiles: async () => ({
    chrome: [],
    firefox: [{ profileName: 'Harbour', userName: '' }],
  }),
});
const getBrowserName = vi.fn(async () => 'chrome');
main.provide('platform-actions', { getBrowserName });

beforeEach(() => {
  localStorage.clear();
  getCurrentAccount.mockClear();
  // The reset also drops a rejection that was queued but not used, so it can't leak into the next
  // test. firstLogin and signedIn are not put back here: a test that changes signedIn has to
  // restore it.
  isUsersFirstLogin.mockReset().mockImplementation(async () => !firstLogin);
  state = { variant: '', stage: '' };
  metadata = {};
  // Without the desktop surface findFirstPage would return undefined at once. The default browser
  // is left out on purpose of the late-answer test: hasBrowserProfiles then accepts profiles of
  // any browser it knows.
  setEnvironmentContext({ surface: 'desktop' } as never);
});

test('a newcomer begins with the onboarding, also after a start without the cloud', async () => {
  firstLogin = undefined;
  isUsersFirstLogin.mockRejectedValueOnce(new Error('offline'));
  expect(await findFirstPage(account)).toBeUndefined();
  // Settling now would hide the onboarding for good, though nobody could tell whether the user is
  // new.
  expect(isSettled('zoe')).toBe(false);

  expect(await findFirstPage(account)).toBe('/onboarding');
  // As after a restart before the first step was there.
  isUsersFirstLogin.mockClear();
  expect(await findFirstPage(account)).toBe('/onboarding');
  // The kept "NEW" answers before the cloud is asked, so a second start works offline as well.
  expect(isUsersFirstLogin).not.toHaveBeenCalled();
  expect(await beginOnboarding(account)).toEqual(readPlan('zoe'));
  await vi.waitFor(() => expect(firstLogin).toBeGreaterThan(0));
  await vi.waitFor(() => expect(state).toEqual({ variant: 'DESKTOP_V3', stage: 'PROFILING' }));
  expect(await findFirstPage(account)).toBe('/onboarding');
});

test('a browser that the system tells late has its step, and one with profiles in it', async () => {
  firstLogin = undefined;
  await beginOnboarding(account);
  expect(readPlan('zoe')?.steps).toEqual(['Profiling', 'BrowserProfiles', 'LocalFiles']);
  expect(getBrowserName).not.toHaveBeenCalled();
  // A new client has an empty cache. The query's result never goes stale, so a shared client could
  // return an earlier answer.
  expect(await new QueryClient().fetchQuery(offeredBrowser)).toBe('firefox');
  expect(getBrowserName).toHaveBeenCalledOnce();
});

test('whoever has been through it elsewhere meanwhile isn’t asked again', async () => {
  firstLogin = undefined;
  expect(await findFirstPage(account)).toBe('/onboarding');
  state = { variant: 'DESKTOP_V3', stage: 'COMPLETE' };
  expect(await beginOnboarding(account)).toBe('none');
  expect(isSettled('zoe')).toBe(true);
});

test('who has begun here and ended it on another machine is through it here, too', async () => {
  await beginOnboarding(account);
  // The stage is stored in the background. Without waiting, that write could land after the next
  // line and replace "COMPLETE".
  await vi.waitFor(() => expect(state.stage).toBe('PROFILING'));
  state = { variant: 'DESKTOP_V3', stage: 'COMPLETE' };
  await renderInTheme(<Begun />);
  await expect.element(page.getByText('none')).toBeVisible();
  expect(isSettled('zoe')).toBe(true);
});

function Begun() {
  // String makes each result visible as text, "none" as well as undefined while there is no answer
  // yet.
  return <p>{String(useOnboardingPlan(account))}</p>;
}

test('who ends it without the cloud has ended it on other machines as well', async () => {
  markComplete.mockRejectedValueOnce(new Error('offline'));
  storeCompletion('zoe');
  // The end is kept as "ENDED" at once, and becomes "COMPLETE" only when the cloud has accepted
  // it. The first try is rejected, so settling proves that the queue tries again.
  expect(isSettled('zoe')).toBe(false);
  await vi.waitFor(() => expect(isSettled('zoe')).toBe(true));
  expect(state).toEqual({ variant: 'DESKTOP_V3', stage: 'COMPLETE' });
});

test('who quits before the cloud knows that they ended it isn’t asked again, and the cloud is told', async () => {
  keepEnd('zoe');
  signedIn = { account_id: 'yara' };
  // The second try begins when the first has ended.
  for (const tries of [1, 2]) {
    expect(await findFirstPage(account)).toBeUndefined();
    await vi.waitFor(() => expect(getCurrentAccount).toHaveBeenCalledTimes(tries));
  }
  // Both tries stopped at the comparison of accounts, so yara wasn't marked complete in place of
  // zoe.
  expect(state.stage).toBe('');

  signedIn = account;
  expect(await findFirstPage(account)).toBeUndefined();
  await vi.waitFor(() => expect(isSettled('zoe')).toBe(true));
  expect(state.stage).toBe('COMPLETE');
});

test('whoever resets their onboarding begins it anew', async () => {
  firstLogin = long;
  state = { variant: 'DESKTOP_V3', stage: 'COMPLETE' };
  settle('zoe');
  await resetOnboarding('zoe');
  expect(state).toEqual({ variant: '', stage: '' });
  expect(isSettled('zoe')).toBe(false);
  // The reset has also cleared the time of first use, so the user counts as new again.
  expect(await findFirstPage(account)).toBe('/onboarding');
});

test.each([
  ['somebody of this year', Date.UTC(2026, 5, 15), {}, undefined],
  ['who knows only one window', long, {}, '/transition-onboarding'],
  ['who has been told of two', long, { VESK_DUAL_MODE_TRANSITION_SEEN: 'true' }, undefined],
])('%s', async (_who, time, known, path) => {
  firstLogin = time;
  metadata = known;
  expect(await findFirstPage(account)).toBe(path);
  // Whoever is sent to the introduction stays unsettled, so the next start can show it again if
  // they quit before leaving it.
  expect(isSettled('zoe')).toBe(path === undefined);
});
