/*
 * Renders the grid while one of its two sources fails. The agents of the other source must appear
 * together with an alert, and trying again must bring the missing agent and take the alert away.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AgentsGrid } from './agents-grid.tsx';

it('tells that agents are missing when only some could be loaded, and loads them again', async () => {
  const other = startTestProcess();
  // Read at each call, so the same service fails first and answers later.
  let isAway = true;
  other.provide('agentic-apps', {
    async listApps() {
      if (isAway) throw new Error('The cloud is away');
      return [{ appId: 'a1', title: 'Risk radar', summary: '', listScope: 'own', colorIndex: 0 }];
    },
  } as never);
  const workflow = { id: 'w1', name: 'Translator', description: '', createdBy: { email: 'a@b.c' } };
  other.provide('conversation', { loadApiWorkflowAgents: async () => [workflow] } as never);
  // Without this the query library would repeat the failed request with pauses, and the alert
  // would come late.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  await renderInTheme(
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <AgentsGrid />
      </MemoryRouter>
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('button', { name: 'Translator' })).toBeVisible();
  await expect.element(page.getByRole('alert')).toBeVisible();
  isAway = false;
  await page.getByRole('button', { name: 'Try again' }).click();
  // The name must be exact, since the labels of the card's tools contain the title too.
  await expect.element(page.getByRole('button', { name: 'Risk radar', exact: true })).toBeVisible();
  // Looked up once without waiting: the alert has to be gone by the time the card is there.
  expect(page.getByRole('alert').query()).toBeNull();
});
