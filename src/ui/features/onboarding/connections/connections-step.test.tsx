/*
 * Mounts the step with a test process in place of the main one, then walks from the Chrome tile
 * through its dialog to the button that ends onboarding. The browsers and profiles come from the
 * provided services, and what is saved is read off the shared mock set.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ConnectionsStep } from './connections-step.tsx';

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

test('all profiles of the user’s browser are chosen, until they say otherwise', async () => {
  setEnvironmentContext({ surface: 'desktop', defaultBrowser: 'chromium' } as never);
  const onNext = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <ConnectionsStep place={{ number: 1, total: 1, isLast: true }} onNext={onNext} />
    </QueryClientProvider>,
  );
  await page.getByRole('button', { name: /^Chrome/ }).click();
  const profile = (name: string) => page.getByRole('checkbox', { name });
  await expect.element(profile('Private')).toBeChecked();
  await profile('Private').click();
  await page.getByRole('button', { name: 'Done' }).click();
  // Done closes the dialog but leaves the choice in the step's state; saving waits for the submit.
  expect(set).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Start Vesk' }).click();
  // onNext is called last in submit, after the save was awaited, so once it is seen the call of
  // set can be checked without waiting.
  await vi.waitFor(() => expect(onNext).toHaveBeenCalledOnce());
  // The boxes carry user names, the setting carries profile names: unticking Private drops
  // 'Profile 1' and leaves 'Default'. Firefox was not touched and has no key.
  expect(set).toHaveBeenCalledWith('browserProfiles', { chrome: ['Default'] });
});
