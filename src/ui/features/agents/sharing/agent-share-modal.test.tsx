/*
 * Takes an agent from a person in the share dialog, unmounts the dialog while the request is still
 * open, and only then lets the request fail. The text about the failure must reach the document
 * all the same. A test process provides the services that the dialog calls.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AppShareMember } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AgentShareModal } from './agent-share-modal.tsx';

test('who takes an agent from somebody and leaves at once hears when that has failed', async () => {
  const main = startTestProcess();
  // Rejecting by hand fixes the order: the failure comes after the unmount, however fast the test
  // runs.
  const refused = Promise.withResolvers<never>();
  const app = {
    appId: 'risks',
    title: 'Risk radar',
    attachments: [],
    createdBy: { email: 'maya@example.com' },
    sharing: { accessLevel: 'invited', permission: 'use' },
  } as unknown as AgenticApp;
  const oliver = { email: 'oliver@example.com', displayName: 'Oliver', permission: 'use' };
  const shareApp = vi.fn(async () => refused.promise);
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => app,
    listAppShareMembers: async () => [oliver as AppShareMember],
    shareApp,
  });
  const { unmount } = await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <AgentShareModal app={app} onClose={() => {}} />
    </QueryClientProvider>,
  );
  await page.getByRole('button', { name: /^Oliver/ }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await vi.waitFor(() => expect(shareApp).toHaveBeenCalled());
  await unmount();
  refused.reject(new Error('away'));
  // The whole body is searched, because the dialog's own tree is gone and its banner can't show
  // the text any more.
  await expect.poll(() => document.body.textContent).toContain('couldn’t');
});
