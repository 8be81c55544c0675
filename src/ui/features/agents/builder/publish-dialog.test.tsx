import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AppShareMember } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { PublishDialog } from './publish-dialog.tsx';

test('an agent that colleagues have isn’t said to be for its owner alone, and keeps what they have published', async () => {
  const app = {
    appId: 'radar',
    title: 'Risk radar',
    summary: '',
    publishedVersionId: 'first',
    attachments: [],
    createdBy: { email: 'maya@example.com' },
    sharing: { accessLevel: 'invited', permission: 'use' },
  } as unknown as AgenticApp;
  const updateApp = vi.fn(async () => app);
  const publishAppVersion = vi.fn();
  const main = startTestProcess();
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => app,
    listAppShareMembers: async () => [{ email: 'oliver@example.com' } as AppShareMember],
    updateApp,
    publishAppVersion,
  });
  const onClose = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <PublishDialog app={app} versionId="first" onClose={onClose} />
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('radio', { name: 'Only those invited' })).toBeChecked();
  expect(page.getByRole('radio', { name: 'Only me' }).query()).toBeNull();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Risks');
  await page.getByRole('button', { name: 'Publish' }).click();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(updateApp).toHaveBeenCalledWith('radar', { title: 'Risks' });
  // A colleague may have published a newer version than the one that this page has.
  expect(publishAppVersion).not.toHaveBeenCalled();
});
