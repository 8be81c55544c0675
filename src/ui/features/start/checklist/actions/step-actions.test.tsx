/*
 * Runs three of the step hooks in a real browser page against one test process. Step draws what a
 * hook returns, and the services above it read and write shared variables: done holds the ticked
 * milestones, connections the current apps and browser a promise that a test settles. Nothing
 * resets these between tests, so their order matters: the first test expects done to hold just its
 * own milestone.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter, useLocation } from 'react-router';
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ConnectorConnection } from '#ui/features/connectors/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import type { ChecklistAction } from './checklist-action.ts';
import {
  useConnectAppsAction,
  useDraftWithVeskAction,
  useEnableExtensionAction,
} from './step-actions.ts';

const connectionTo = (type: string): ConnectorConnection => ({
  id_attributes: { id: type, connector: { id: type, type } },
});
/**
 * Starts with the one connection that must not tick the step. A BehaviorSubject gives both the
 * current value for getConnections and later changes for the listener.
 */
const connections = new BehaviorSubject([connectionTo('havlund')]);
const done = new Set<string>();
const letter = 'Write a letter to the harbour masters';
const main = startTestProcess();
main.provide('continuous-onboarding', {
  // Turns each pair into a module with a single milestone, complete as soon as that milestone is
  // in done.
  getOnboardingChecklist: async () =>
    [
      ['connect_apps', 'connected_app'],
      ['draft_with_vesk', 'drafted_document'],
      ['enable_extension', 'enabled_extension'],
    ].map(([moduleId = '', milestone = '']) => ({
      moduleId,
      milestoneKeys: [milestone],
      isComplete: done.has(milestone),
    })),
  // Set.add returns the set, so the answer is true even for a milestone that was there before.
  markChecklistMilestoneComplete: async ([milestone = '']) => Boolean(done.add(milestone)),
});
main.provide('vesk-connectors', {
  getConnections: async () => connections.value,
  listenForConnections: () => connections,
});
main.provide('product-logging', { reportQepEvent: async (event) => event });
main.provide('query-suggestions', {
  getCachedQuerySuggestionsOrFetch: () => of({ suggestions: [{ text: letter }] }) as never,
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [],
  listenForFeatures: () => NEVER,
});

/**
 * Stays pending until the last test resolves it, which lets that test look at the step before the
 * browser is known.
 */
const browser = Promise.withResolvers<string>();
main.provide('platform-actions', { getBrowserName: () => browser.promise });
main.provide('pelloc-browser-data', { getVeskExtensionStatus: async () => [] });

/**
 * Makes the hook's result visible: the button carries the action, and the output element, whose
 * implicit role is status, tells the state, the path and the message handed over by navigation.
 * 'Go' stands in where an action has no label of its own.
 */
function Step({ use }: { use: () => ChecklistAction }) {
  const { isCompleted, ctaLabel = 'Go', onCtaClick } = use();
  const { pathname, state } = useLocation();
  return (
    <>
      <button type="button" onClick={onCtaClick}>
        {ctaLabel}
      </button>
      <output data-message={state?.message}>{isCompleted ? 'done' : `open at ${pathname}`}</output>
    </>
  );
}

const renderStep = (use: () => ChecklistAction) =>
  renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <Step use={use} />
      </MemoryRouter>
    </QueryClientProvider>,
  );

test('the storage that everybody has is no connected app, any other is', async () => {
  await renderStep(useConnectAppsAction);
  const state = page.getByRole('status');
  await page.getByRole('button', { name: 'Go' }).click();
  await expect.element(state).toHaveTextContent('open at /settings/apps');
  // The page is still mounted, so the new connection has to reach the hook through the listener,
  // and its effect then ticks the step.
  connections.next([connectionTo('havlund'), connectionTo('slack')]);
  await expect.element(state).toHaveTextContent('done');
  expect([...done]).toEqual(['connected_app']);
});

test('a draft begins with a suggestion for the user, and ticks its step', async () => {
  await renderStep(useDraftWithVeskAction);
  // Finding the button by this name already proves that the fetched suggestion has become the
  // label.
  await page.getByRole('button', { name: letter }).click();
  const state = page.getByRole('status');
  await expect.element(state).toHaveTextContent('done');
  await expect.element(state).toHaveAttribute('data-message', letter);
});

test('the extension’s step waits for a slow system to tell its browser', async () => {
  // On the desktop surface the hook asks for the default browser instead of taking the current
  // one.
  setEnvironmentContext({ surface: 'desktop' } as never);
  await renderStep(useEnableExtensionAction);
  const state = page.getByRole('status');
  await expect.element(state).toHaveTextContent('open at /');
  // An unknown browser counts as available, so nothing may be ticked yet.
  expect(done).not.toContain('enabled_extension');
  // Opera is not among the supported names, so the step becomes unavailable and is ticked for that
  // reason, with no extension enabled.
  browser.resolve('opera');
  await expect.element(state).toHaveTextContent('done');
});
