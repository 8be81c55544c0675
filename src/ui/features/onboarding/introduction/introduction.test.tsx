/*
 * Walks through the introduction in a real browser by keyboard, with a test process in place of
 * the services. Leaving by Escape has to lead to the start page, store the flag in the user's
 * metadata and settle the account on this machine.
 */
import { MemoryRouter, Route, Routes } from 'react-router';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { isSettled } from '../progress/progress-here.ts';
import { DualModeOnboarding } from './dual-mode-onboarding.tsx';

const setUserMetadata = vi.fn(async (_metadata: Record<string, string>) => {});
const main = startTestProcess();
// The same account id is used for isSettled at the end, since progress is kept by account.
provideAccounts(main, of({ account_id: 'yara' }));
main.provide('settings', { listenForSettings: () => of(settingsDefaults) as never });
main.provide('user-metadata', { setUserMetadata });

test('two windows are shown by keyboard, and whoever leaves has seen them', async () => {
  await renderInTheme(
    <MemoryRouter initialEntries={['/transition-onboarding']}>
      <Routes>
        <Route path="/" element="Start page" />
        <Route path="*" element={<DualModeOnboarding />} />
      </Routes>
    </MemoryRouter>,
  );
  // Enter goes to whatever has the focus, so the test waits for the button to have it before
  // pressing the key.
  await expect.element(page.getByRole('button', { name: 'Continue' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('2 of 2')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('Start page')).toBeVisible();
  expect(setUserMetadata).toHaveBeenCalledWith({ VESK_DUAL_MODE_TRANSITION_SEEN: 'true' });
  expect(isSettled('yara')).toBe(true);
});
