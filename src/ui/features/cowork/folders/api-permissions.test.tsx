import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CoworkAgentService } from '#services/cowork-agent/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ApiPermissionsModal } from './api-permissions-modal.tsx';

test('permissions that could not be read stay as they are, except those that the user switches', async () => {
  using other = startTestProcess();
  // Neither emits nor completes, so no sign-in arrives during the test.
  other.provide('vesk-auth', { listenForSignIn: () => NEVER });
  const update = vi.fn<CoworkAgentService['updateRestrictedApisForProviders']>(async () => {});
  other.provide('cowork-agent', {
    getRestrictedApis: async () => Promise.reject(new Error('offline')),
    updateRestrictedApisForProviders: update,
  });
  const onRequestClose = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <ApiPermissionsModal open sessionId="session" onRequestClose={onRequestClose} />
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent('Failed to load permissions.');
  // Nothing could be read, so the switch starts as granted, and one click refuses the group.
  await page.getByRole('switch', { name: 'View file comments' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  // The dialog asks to close only after the update has resolved, so the calls are complete from
  // here on.
  await expect.poll(() => onRequestClose.mock.calls.length).toBe(1);
  const row = {
    api_path: '/2/comments2/list_comments',
    approval_status: { '.tag': 'not_approved' },
  };
  // Compares all calls whole: an untouched group among them would fail the test.
  expect(update.mock.calls).toEqual([['session', [{ provider: 'havlund', apis: [row] }]]]);
});
