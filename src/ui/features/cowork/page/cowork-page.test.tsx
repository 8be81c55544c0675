/*
 * Runs the whole page in a browser, on a memory router and with mocked services, and checks both
 * what the user sees and which calls reach the agent. Each test opens a page and a process of its
 * own through openPage, and changes the agent's answers only after that. The cases are a link that
 * has to wait for consent, a session deleted elsewhere, a renamed folder, and the focus when the
 * sidebar opens and closes.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { NEVER } from 'rxjs';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { provideCoworkAgent, session } from '../testing/cowork-agent.ts';
import { CoworkPage } from './cowork-page.tsx';

/**
 * CoworkPage draws its core only while this flag is on, so without it each test would wait for a
 * page that doesn't come.
 */
const flag = {
  featureName: 'vesk_2026_02_18_cowork',
  source: 'experiment_kit',
  value: true,
} as const;

async function openPage(address: string) {
  const other = startTestProcess();
  other.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => [flag],
    listenForFeatures: () => NEVER,
  });
  // One answer for whatever route is called. The cast is there because its type can't fit them
  // all.
  other.provide('hvk-api', { callApiV2: async () => ({ chips: [] }) as never });
  const agent = provideCoworkAgent(other);
  const router = createMemoryRouter([{ path: '/cowork/:threadId?', Component: CoworkPage }], {
    initialEntries: [address],
  });
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <div style={{ height: 600 }}>
        <RouterProvider router={router} />
      </div>
    </QueryClientProvider>,
  );
  // With this method a test can hold the page by "using", and the process is stopped also when an
  // expectation fails.
  return { agent, router, [Symbol.dispose]: () => other.stop() };
}

const start = page.getByRole('heading', { name: 'Let’s get something done' });
/**
 * A locator is looked up anew at each use. It finds the field of the session first and, once that
 * is left, the one at the start.
 */
const field = page.getByRole('textbox', { name: 'Ask the agent anything...' });

it('a link to a shared folder sends its prompt when the user agrees, and once', async () => {
  using opened = await openPage('/cowork?action=organize_files&root_path=/Harbor');
  const { agent, router } = opened;
  const dialog = page.getByRole('alertdialog');
  const title = dialog.getByRole('heading', { name: 'Harbor contains shared content' });
  await expect.element(title).toBeVisible();
  // The dialog is visible by now, so an agent that didn't wait for the answer would already have
  // been called.
  expect(agent.sessionCreate).not.toHaveBeenCalled();
  await dialog.getByRole('button', { name: 'Continue' }).click();
  await expect.poll(() => agent.sessionSendPrompt.mock.calls.length).toBe(1);
  expect(agent.sessionCreate.mock.lastCall).toEqual([{ rootDirectory: '/Harbor' }]);
  await expect.element(page.getByRole('heading', { name: session.title })).toBeVisible();

  // Going back shows the start again. The link's folder is still chosen there, but its action must
  // not create a second session.
  await router.navigate(-1);
  await expect.element(start).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Select folder, Harbor' })).toBeVisible();
  expect(agent.sessionCreate).toHaveBeenCalledTimes(1);
});

it('a session that another device deletes is left, but not what the user was writing in it', async () => {
  using opened = await openPage(`/cowork/${session.id}`);
  const { agent } = opened;
  await field.fill('And the prices');
  // Not knowing is no reason to leave.
  agent.sessionEnsure.mockRejectedValue(new Error('Session not found'));
  agent.sessionGetAll.mockRejectedValueOnce(new Error('no network'));
  agent.listed.next([]);
  // A second call shows that the page has asked again after the session went missing from the
  // list. The text has to outlive that too.
  await expect.poll(() => agent.sessionEnsure.mock.calls.length).toBeGreaterThan(1);
  await expect.element(field).toHaveValue('And the prices');
  await expect
    .poll(() => {
      // Nobody may listen yet.
      cloudIsBack$.next();
      return start.elements().length;
    })
    .toBe(1);
  await expect.element(field).toHaveValue('And the prices');
  await expect.element(page.getByText('This session was deleted')).toBeVisible();
});

it('the menu shows the folder in which the agent works, also when somebody has renamed it', async () => {
  using opened = await openPage(`/cowork/${session.id}`);
  const { agent } = opened;
  await expect.element(field).toBeEnabled();
  // The new folder is listed only when the sessions are asked for once more. Finding its name
  // therefore shows that the menu doesn't rely on the list it had.
  agent.sessionGetAll.mockImplementation(async () => {
    agent.listed.next([{ ...session, rootDirectory: '/Pier' }]);
    return agent.listed.value;
  });
  await page.getByRole('button', { name: 'More options' }).click();
  await page.getByText('Working folder for this session').click();
  await expect.element(page.getByRole('button', { name: 'Open folder Pier' })).toBeVisible();
});

it('the keyboard stays at the button that opens and closes the list of sessions', async () => {
  using _opened = await openPage(`/cowork/${session.id}`);
  const expand = page.getByRole('button', { name: 'Expand sidebar' });
  await expand.click();
  await expect.element(page.getByRole('button', { name: 'Collapse' })).toHaveFocus();
  // Enter goes to whatever has the focus, so the list closes only if the focus has really moved to
  // the new button.
  await userEvent.keyboard('{Enter}');
  await expect.element(expand).toHaveFocus();
});
