import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { NEVER } from 'rxjs';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideCoworkAgent, session } from '../testing/cowork-agent.ts';
import { CoworkPage } from './cowork-page.tsx';

const flag = {
  featureName: 'vesk_2026_02_18_cowork',
  source: 'experiment_kit',
  value: true,
} as const;

it('a link to a shared folder sends its prompt when the user agrees, and once', async () => {
  using other = startTestProcess();
  other.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => [flag],
    listenForFeatures: () => NEVER,
  });
  other.provide('hvk-api', { callApiV2: async () => ({ chips: [] }) as never });
  const agent = provideCoworkAgent(other);
  const router = createMemoryRouter([{ path: '/cowork/:threadId?', Component: CoworkPage }], {
    initialEntries: ['/cowork?action=organize_files&root_path=/Harbor'],
  });
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <div style={{ height: 600 }}>
        <RouterProvider router={router} />
      </div>
    </QueryClientProvider>,
  );
  const dialog = page.getByRole('alertdialog');
  const title = dialog.getByRole('heading', { name: 'Harbor contains shared content' });
  await expect.element(title).toBeVisible();
  expect(agent.sessionCreate).not.toHaveBeenCalled();
  await dialog.getByRole('button', { name: 'Continue' }).click();
  await expect.poll(() => agent.sessionSendPrompt.mock.calls.length).toBe(1);
  expect(agent.sessionCreate.mock.lastCall).toEqual([{ rootDirectory: '/Harbor' }]);
  await expect.element(page.getByRole('heading', { name: session.title })).toBeVisible();

  await router.navigate(-1);
  await expect
    .element(page.getByRole('heading', { name: 'Let’s get something done' }))
    .toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Select folder, Harbor' })).toBeVisible();
  expect(agent.sessionCreate).toHaveBeenCalledTimes(1);
});
