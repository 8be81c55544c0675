/*
 * Runs the hook against an account stream that the test controls: first an outsider is signed in,
 * then someone with an address at the maker's domain, and the internal sections must appear
 * without a new render being asked for.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { buildSettings } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { useSettingsSectionVisibility } from './settings-section-visibility.ts';

test('only the maker’s own people see the internal settings', async () => {
  // The surface matters for the second half: worker health shows on the desktop only, even to
  // developers.
  setEnvironmentContext({ surface: 'desktop', buildChannel: 'production' } as never);
  const account = (email: string): Account => ({ account_id: '1', email });
  const account$ = new BehaviorSubject(account('maya@brightwater.example'));
  provideAccounts(startTestProcess(), account$);
  const { result } = await renderHook(useSettingsSectionVisibility, {
    wrapper: EnvironmentProvider,
  });
  // Until the hook listens to the account, everything internal is hidden anyway, and the check
  // below would prove nothing.
  await vi.waitFor(() => expect(account$.observed).toBe(true), { timeout: 20_000 });
  const hidden = { internalDeveloper: false, internalWorkerHealth: false, localApps: false };
  expect(result.current).toMatchObject({ ...hidden, general: { theme: true, debug: false } });

  account$.next(account(`ann@${buildSettings.makerEmailDomain}`));
  const shown = { internalDeveloper: true, internalWorkerHealth: true, general: { debug: true } };
  await vi.waitFor(() => expect(result.current).toMatchObject(shown), { timeout: 20_000 });
});
