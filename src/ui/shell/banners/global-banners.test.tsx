/*
 * Walks through the stack of banners in one test, first as an outside user and then as one with
 * the maker's own e-mail domain. The fake services supply the flag, the rings and a log of calls.
 * The account subject switches the user while the same tree stays mounted, so the dismissals made
 * before are still in place.
 */
import { MemoryRouter } from 'react-router';
import { BehaviorSubject, NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureRing } from '#services/feature-rings/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { GlobalBanners } from './global-banners.tsx';

const maya: Account = { account_id: 'a', public_account_id: 'maya', email: 'maya@a.example' };
const account = new BehaviorSubject(maya);
const rings: FeatureRing[] = [
  { id: 'lts', displayName: 'Stable' },
  { id: 'internal_team', displayName: 'Team' },
];
const overrides: string[] = [];
const settings = { default: rings[0] as FeatureRing, rings, lastFetchedMs: 0 };
const main = startTestProcess();
provideAccounts(main, account);
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_07_06_2026_show_decomissioning_banner',
      source: 'experiment_kit',
      value: true,
    },
  ],
  listenForFeatures: () => NEVER,
  setExperimentationAttributes: async () => {},
  // Goes into the same list as the overrides, so the test can check the order of the two calls.
  refreshAllFeatureValues: async () => void overrides.push('refreshed'),
});
main.provide('feature-ring-settings', {
  getFeatureRingSettings: async () => settings,
  async setOverride(override) {
    overrides.push(override.id);
    return { ...settings, override };
  },
});
setEnvironmentContext({ surface: 'desktop', version: '1.2', buildChannel: 'production' } as never);

test('notices stay away once they were dismissed, each user’s by itself', async () => {
  // Has to be there before rendering: the recording banner looks for the recorder when its effect
  // runs and starts no timer without one.
  globalThis.uiTestRecorder = { isRecording: () => true };
  const screen = await renderInTheme(
    <EnvironmentProvider>
      <MemoryRouter>
        <GlobalBanners />
      </MemoryRouter>
    </EnvironmentProvider>,
  );
  const moving = screen.getByText('Vesk is moving into the Havlund experience', { exact: true });
  // Two notices have a button of this name at this point. Once the first is gone, the next lookup
  // matches just one.
  await screen.getByRole('button', { name: 'Dismiss' }).first().click();
  await expect.element(moving).not.toBeInTheDocument();
  const recording = screen.getByText('Meticulous is recording');
  await screen.getByRole('button', { name: 'Dismiss' }).click();
  await expect.element(recording).not.toBeInTheDocument();
  await expect.element(screen.getByText('Feature Ring:')).not.toBeInTheDocument();

  // The recording notice keeps its dismissals by public_account_id, so 'ann' sees it although
  // 'maya' has put it away. The new address also brings the pill.
  account.next({ ...maya, public_account_id: 'ann', email: `a@${buildSettings.makerEmailDomain}` });
  await expect.element(recording).toBeVisible();
  await expect.element(moving).not.toBeInTheDocument();
  await screen.getByRole('button', { name: 'Stable' }).click();
  await screen.getByRole('menuitem', { name: 'Team' }).click();
  await vi.waitFor(() => expect(overrides).toEqual(['internal_team', 'refreshed']), 20_000);
  await screen.getByRole('button', { name: 'Dismiss feature ring pill' }).click();
  await expect.element(screen.getByText('Feature Ring:')).not.toBeInTheDocument();
});
