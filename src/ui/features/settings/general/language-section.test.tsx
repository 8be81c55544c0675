/*
 * Plays the choice of French twice against fake services: the cloud refuses the first and leaves
 * the second unanswered for a while. The fakes share state with the test: account carries the
 * language back to the page, told collects what the route received, and answer decides what it
 * replies. Since answer is replaced halfway, the two parts have to run in this order.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { BehaviorSubject, NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { loadTranslationBundles } from '#i18n/locale-choice.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { LanguageSection } from './language-section.tsx';

const frenchTexts = {
  settings_section_locale: 'Langue',
  changed_language_modal_action_later: 'Plus tard',
};
const account = new BehaviorSubject<Account>({ account_id: 'a', locale: 'en' });
/** Languages that the cloud was told, and whether it takes them. */
const told: string[] = [];
let answer = Promise.reject(new Error('away'));
// Marks the rejection as handled. Until the route hands this promise out nobody else listens to
// it, and the runner could report an unhandled rejection. Whoever awaits it later still gets the
// error.
answer.catch(() => {});
const main = startTestProcess();
main.provide('vesk-auth', {
  listenForSignIn: () => NEVER,
  listenForAccount: () => account,
  getCurrentAccount: async () => account.value,
  setCurrentAccountLocale: async (locale) => account.next({ ...account.value, locale }),
});
main.provide('settings', { listenForSettings: () => NEVER, set: async () => {} });
main.provide('hvk-api', {
  callApiV2: (async (_route: string, { locale }: { locale: string }) => {
    // Noted before the answer, so a refused language is in the list too.
    told.push(locale);
    return answer;
  }) as never,
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_2025_04_01_language_picker_languages',
      source: 'experiment_kit',
      value: ['en', 'fr-CA'] as never,
    },
  ],
  listenForFeatures: () => NEVER,
});

test('a language shows at once, goes when the cloud refuses it, and leaves the user where they are', async () => {
  setEnvironmentContext({ surface: 'desktop' } as never);
  await loadTranslationBundles({ 'fr-CA': async () => ({ default: frenchTexts }) });
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <EnvironmentProvider>
        <LanguageSection />
      </EnvironmentProvider>
    </QueryClientProvider>,
  );
  const french = screen.getByRole('radio', { name: 'Français (Canada)' });
  await french.click();
  await expect
    .element(screen.getByText('Couldn’t update language. Try again later.'))
    .toBeVisible();
  // The page has fr-CA, the route gets fr_CA.
  expect(told).toEqual(['fr_CA']);
  await expect.element(screen.getByRole('radio', { name: /English/ })).toBeChecked();
  expect(account.value.locale).toBe('en');

  // Nothing rendered here reads this entry, so invalidating it starts no fetch that would clear
  // the mark, and isInvalidated can still be read at the end.
  queryClient.setQueryData(['suggestions'], 'Tidy up');
  // Left pending, so the French heading below can't be owed to the cloud's consent.
  const cloud = Promise.withResolvers<never>();
  answer = cloud.promise;
  await french.click();
  await expect.element(screen.getByRole('heading', { name: 'Langue' })).toBeVisible();
  await expect.element(french).toBeChecked();
  cloud.resolve({} as never);
  const later = screen.getByRole('alertdialog').getByRole('button', { name: 'Plus tard' });
  await later.click();
  await expect.element(french).toHaveFocus();
  expect(queryClient.getQueryState(['suggestions'])?.isInvalidated).toBe(true);
  await vi.waitFor(() => expect(told).toEqual(['fr_CA', 'fr_CA']), 20_000);
});
