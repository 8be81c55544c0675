/*
 * Follows the banner from a computer, where it stays away, to a phone, where it opens the store
 * and can be closed for good. Settings, account and platform actions are provided by a test
 * process, and the user agent is a spy whose answer the test changes. The settings live in a
 * subject, so what the banner saves comes back to it as it would from a store.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Settings } from '#services/settings/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { MobileAppDownloadBanner } from './mobile-app-download-banner.tsx';

// Has to match the country of the account provided below, or the banner wouldn't show on a phone
// either.
Object.assign(buildSettings, { mobileAppCountries: 'CA' });
/**
 * An explicit false is needed, since the banner takes a missing value for a dismissal.
 */
const settings = new BehaviorSubject<Partial<Settings>>({
  dismissedMobileAppDownloadBanner: false,
});
const openURL = vi.fn(async (_url: string) => {});
const main = startTestProcess();
provideAccounts(main, new BehaviorSubject({ account_id: 'a', country: 'CA' }));
main.provide('settings', {
  listenForSettings: () => settings as never,
  set: async (key, value) => settings.next({ [key]: value }),
});
main.provide('platform-actions', { openURL });

/**
 * Read before the spy takes over the getter, which would no longer give the browser's own answer
 * once mocked.
 */
const computer = navigator.userAgent;
const userAgent = vi.spyOn(navigator, 'userAgent', 'get');

test('browsers of phones are offered the application until the user says no', async () => {
  userAgent.mockReturnValue(computer);
  const screen = await renderInTheme(<MobileAppDownloadBanner />);
  const use = screen.getByRole('button', { name: 'Use app' });
  await expect.element(use).not.toBeInTheDocument();
  userAgent.mockReturnValue('Mozilla/5.0 (Linux; Android 15) Chrome/140.0 Mobile Safari/537.36');
  // A changed user agent causes no rendering by itself. The new key makes React mount a fresh
  // banner that reads it.
  await screen.rerender(<MobileAppDownloadBanner key="phone" />);
  await use.click();
  await vi.waitFor(() => expect(openURL).toHaveBeenCalledWith(buildSettings.androidAppUrl), 20_000);
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect.element(use).not.toBeInTheDocument();
  await vi.waitFor(() => expect(settings.value.dismissedMobileAppDownloadBanner).toBe(true));
});
