/*
 * Runs two onboarding steps in a real browser page against services that are replaced by small
 * fakes. The first test checks that typed answers survive a late account and a failed save; the
 * second checks that the suite step can be skipped when the connections can't be loaded. The fakes
 * and their records are shared by the whole module, so calls made in one test are still recorded
 * in the next.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { BehaviorSubject, map, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { OnboardingAppSuiteStep } from '../apps/onboarding-app-suite-step.tsx';
import { OnboardingProfilingStepNuxSurge } from './onboarding-profiling-step-nux-surge.tsx';

const account = (name: string): Account => ({ account_id: 'zoe', team: { name } });
/**
 * Gives a new listener the current account at once and lets a test push another one later. The
 * team starts without a name.
 */
const accounts = new BehaviorSubject(account(''));
const setUserMetadata = vi.fn(async () => {});
const submitted: unknown[] = [];

const main = startTestProcess();
const setTeamName = vi.fn(async (_name: string) => true);
main.provide('vesk-auth', {
  setTeamName,
  listenForSignIn: () =>
    accounts.pipe(map((account) => ({ status: 'complete', isSignedIn: true, account }))),
});
main.provide('settings', { listenForSettings: () => of(settingsDefaults) as never });
main.provide('user-metadata', { setUserMetadata });
main.provide('onboarding-surveys', {
  getOnboardingSurveyResponse: async () => [],
  async submitOnboardingSurvey(_id, answers) {
    // Size and kind of work arrive in separate calls and end up in one flat list.
    submitted.push(...answers.map(({ surveyAnswer }) => surveyAnswer));
    return true;
  },
});
/**
 * Rejects, as a service does that can't be reached.
 */
const isAway = async () => {
  throw new Error('away');
};
main.provide('vesk-connectors', {
  getConnections: isAway,
  refreshConnectionsList: isAway,
  listConnectors: isAway,
  getCachedOrListConnectors: isAway,
  // Neither emits nor ends, so no connection ever arrives.
  listenForConnections: () => NEVER,
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [],
  listenForFeatures: () => NEVER,
});

const place = { number: 2, total: 5, isLast: false };
const patience = { timeout: 20_000 };

/**
 * A fresh query client for each call keeps cached results of one test out of the next. The modal
 * host is needed for the dialog of the second test.
 */
const open = (step: ReactNode) =>
  renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      {step}
      <ModalHost />
    </QueryClientProvider>,
  );

test('answers about a team stay until the cloud has them', async () => {
  const onNext = vi.fn();
  await open(
    <OnboardingProfilingStepNuxSurge place={place} onNext={onNext} hasAgreed onAgree={() => {}} />,
  );
  const name = page.getByRole('textbox', { name: 'Team name' });
  // The slash and the colon are taken out while the space stays, which leaves 11 of the 13
  // characters.
  await name.fill('Salt/water: 2');
  await expect.element(name).toHaveValue('Saltwater 2');
  // The stored name changes after the typing. The field must go on showing what was typed.
  accounts.next(account('Brightwater'));
  await page.getByRole('radio', { name: '20–99' }).click();
  await page.getByRole('combobox').click();
  await page.getByRole('option', { name: 'Finance' }).click();
  await expect.element(name).toHaveValue('Saltwater 2');

  const next = page.getByRole('button', { name: 'Continue' });
  // Fails once; the next call uses the working fake again.
  setUserMetadata.mockRejectedValueOnce(new Error('offline'));
  await next.click();
  await expect.element(page.getByText(/Internet connection/)).toBeVisible();
  expect(onNext).not.toHaveBeenCalled();
  // The metadata comes first when saving, so its failure means that no answer was sent.
  expect(submitted).toEqual([]);

  await next.click();
  await vi.waitFor(() => expect(onNext).toHaveBeenCalledOnce(), patience);
  // The name differs from Brightwater, the stored one, and is therefore sent.
  expect(setTeamName).toHaveBeenCalledWith('Saltwater 2');
  // Both answers are sent in parallel, so they are sorted before they are compared.
  expect(submitted.toSorted()).toEqual(['20-99', 'finance']);
});

test('nobody is held at the suites while the cloud can’t tell them', async () => {
  const onNext = vi.fn();
  await open(<OnboardingAppSuiteStep place={place} onNext={onNext} />);
  await expect.element(page.getByRole('alert')).toMatchTextContent(/Internet connection/);
  await expect.element(page.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await page.getByRole('button', { name: 'Skip and connect later' }).click();
  // The button asks first, and the dialog can be left.
  await userEvent.keyboard('{Escape}');
  // Escape closes the dialog and must not count as skipping. It takes the second round, with the
  // button in the dialog, to go on.
  expect(onNext).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Skip and connect later' }).click();
  await page.getByRole('button', { name: 'Continue with limited AI' }).click();
  expect(onNext).toHaveBeenCalledOnce();
});
