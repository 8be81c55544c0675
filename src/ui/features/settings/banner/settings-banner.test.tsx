/*
 * Renders the settings banner against fake services and checks that it goes once the extension is
 * reported as enabled. It uses the application's own query client, so the refetch on coming back
 * to the page is part of what is tested.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { BehaviorSubject } from 'rxjs';
import { expect, test } from 'vitest';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { SettingsBanner } from './settings-banner.tsx';

test('the browser extension is offered until the user comes back with it', async () => {
  // isDesktop alone makes the banner count the desktop application as used, so the missing
  // extension is the one reason left to show it.
  setEnvironmentContext({ surface: 'desktop', isDesktop: true, defaultBrowser: 'chrome' } as never);
  // The fake below reads this at each call, so a later change shows in the next answer.
  let isEnabled = false;
  const main = startTestProcess();
  main.provide('hvk-api', {
    callApiV2: (async () => ({ chrome: { external_url: 'https://shop.example' } })) as never,
  });
  main.provide('pelloc-browser-data', {
    getVeskExtensionStatus: async () => [{ isEnabled }] as never,
  });
  main.provide('onboarding', {
    getAll: async () => ({}) as never,
    onboardingValuesObservable: () => new BehaviorSubject({} as never),
    getFirstLoginTime: async () => 1,
  });
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <EnvironmentProvider>
        <SettingsBanner />
      </EnvironmentProvider>
    </QueryClientProvider>,
  );
  const offer = screen.getByRole('button', { name: 'Browser extension' });
  await expect.element(offer).toBeVisible();
  isEnabled = true;
  // The query library listens on the window, so an event sent to the document has to bubble to get
  // there.
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  await expect.element(offer).not.toBeInTheDocument();
});
