import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AppShareMember } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { PublishDialog } from './publish-dialog.tsx';

test('an agent that colleagues have isn’t said to be for its owner alone', async () => {
  const app = {
    appId: 'radar',
    title: 'Risk radar',
    summary: '',
    attachments: [],
    createdBy: { email: 'maya@example.com' },
    sharing: { accessLevel: 'invited', permission: 'use' },
  } as unknown as AgenticApp;
  const main = startTestProcess();
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => app,
    listAppShareMembers: async () => [{ email: 'oliver@example.com' } as AppShareMember],
  });
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <PublishDialog app={app} versionId="first" onClose={() => {}} />
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('radio', { name: 'Only those invited' })).toBeChecked();
  expect(page.getByRole('radio', { name: 'Only me' }).query()).toBeNull();
});
