/*
 * Checks both faces of the step: on the web, which work accounts are offered, and on the desktop,
 * how chosen browser profiles reach the settings. Both tests share one test process and one set
 * mock; the second expects no calls before its submit, which holds since the first ends without
 * submitting.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { ConnectorRecord } from '#api/records/connection.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { appsForCompanySize } from './apps-for-company-size.ts';
import { DesktopConnectionsStep } from './desktop-connections-step.tsx';

const set = vi.fn(async (..._setting: unknown[]) => {});
const main = startTestProcess();
main.provide('settings', { listenForSettings: () => of(settingsDefaults) as never, set });
main.provide('local-file-settings', { getSystemFolderPaths: async () => ({}) });
main.provide('pelloc-browser-data', {
  getInstalledBrowsersAndProfiles: async () => ({
    chrome: [
      { profileName: 'Default', userName: 'Harbour' },
      { profileName: 'Profile 1', userName: 'Private' },
    ],
    firefox: [{ profileName: 'a.work', userName: 'Work' }],
  }),
});

/**
 * The type doubles as id, since a type and a name are enough here to filter and show an app.
 */
const app = (type: string, display_name: string): ConnectorRecord => ({
  id_attrs: { id: type, type },
  branding: { display_name },
});

test('on the web the accounts are offered that suit the size of the company', async () => {
  const connectors = [app('gmail', 'Gmail'), app('googledrive', 'Google Drive')];
  // The lists hold the same two apps and no connections, and NEVER sends no later change, so
  // nothing replaces them during the test.
  main.provide('vesk-connectors', {
    getConnections: async () => [],
    refreshConnectionsList: async () => [],
    listConnectors: async () => connectors,
    getCachedOrListConnectors: async () => connectors,
    listenForConnections: () => NEVER,
  });
  // An empty survey leaves the company size unanswered.
  main.provide('onboarding-surveys', { getOnboardingSurveyResponse: async () => [] });
  setEnvironmentContext({ surface: 'web' } as never);
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <DesktopConnectionsStep place={{ number: 1, total: 1, isLast: true }} onNext={() => {}} />
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('button', { name: /^Google Drive/ })).toBeVisible();
  // Checked after Google Drive is visible, so that Gmail is missing because it was filtered out
  // and not because the list hasn't come yet.
  await expect.element(page.getByRole('button', { name: /^Gmail/ })).not.toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: /^Folders/ })).not.toBeInTheDocument();
  // The same name is offered at '1000+', which shows that its absence above hangs on the size and
  // not on a name that matches nothing.
  expect(appsForCompanySize('1000+')).toContain('Gmail');
});

test('all profiles of the user’s browser are chosen, until they say otherwise', async () => {
  setEnvironmentContext({ surface: 'desktop', defaultBrowser: 'chromium' } as never);
  const onNext = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <DesktopConnectionsStep place={{ number: 1, total: 1, isLast: true }} onNext={onNext} />
    </QueryClientProvider>,
  );
  await page.getByRole('button', { name: /^Chrome/ }).click();
  const profile = (name: string) => page.getByRole('checkbox', { name });
  await expect.element(profile('Private')).toBeChecked();
  await profile('Private').click();
  await page.getByRole('button', { name: 'Done' }).click();
  // Closing the dialog with Done saves nothing; the choice waits in the step until Start Vesk
  // submits it.
  expect(set).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Start Vesk' }).click();
  await vi.waitFor(() => expect(onNext).toHaveBeenCalledOnce());
  // Profiles are stored by profileName, though the boxes are labelled by userName: without
  // 'Profile 1' (Private) Chrome keeps ['Default'].
  expect(set).toHaveBeenCalledWith('browserProfiles', { chrome: ['Default'] });
});
