/*
 * Runs the publish dialog in a browser against fake services, for agents that other people also
 * have or publish. Each test starts its own process, provides just the services that its path
 * needs, renders the dialog and clicks Publish. In the shared `app` the published version is `v1`;
 * the outcome depends on how the version passed in and the one reported by `getApp` relate to
 * that.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type {
  AgenticApp,
  AgenticAppVersion,
  AppShareMember,
} from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { PublishDialog } from './publish-dialog.tsx';

/**
 * `versionOf(2)` has the id `v2`. The cast hides that the other fields are absent.
 */
const versionOf = (versionNumber: number) =>
  ({ versionId: `v${versionNumber}`, versionNumber }) as AgenticAppVersion;

const app = {
  appId: 'radar',
  title: 'Risk radar',
  summary: '',
  publishedVersionId: 'v1',
  attachments: [],
  createdBy: { email: 'maya@example.com' },
  sharing: { accessLevel: 'invited', permission: 'use' },
} as unknown as AgenticApp;

test('an agent that colleagues have isn’t said to be for its owner alone, and keeps what they have published', async () => {
  const updateApp = vi.fn(async () => app);
  const publishAppVersion = vi.fn();
  // `using` disposes of the process when the test ends, also after a failed expectation.
  using main = startTestProcess();
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => app,
    // One listed member is enough for the label "Only those invited", which the dialog uses when
    // it counts more than one.
    listAppShareMembers: async () => [{ email: 'oliver@example.com' } as AppShareMember],
    updateApp,
    publishAppVersion,
  });
  const onClose = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <PublishDialog app={app} version={versionOf(1)} replacedId={undefined} onClose={onClose} />
    </QueryClientProvider>,
  );
  await expect.element(page.getByRole('radio', { name: 'Only those invited' })).toBeChecked();
  expect(page.getByRole('radio', { name: 'Only me' }).query()).toBeNull();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Risks');
  await page.getByRole('button', { name: 'Publish' }).click();
  // The dialog closes after its last request, so once this holds, the check that nothing was
  // published can't come too early.
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled());
  // The summary was left alone and therefore isn't sent.
  expect(updateApp).toHaveBeenCalledWith('radar', { title: 'Risks' });
  // A colleague may have published a newer version than the one that this page has.
  expect(publishAppVersion).not.toHaveBeenCalled();
});

test('what a colleague has published meanwhile is replaced only by who knows of it', async () => {
  const publishAppVersion = vi.fn(async () => app);
  using main = startTestProcess();
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  // `updateApp` isn't provided: name and summary stay unchanged, so the dialog has no reason to
  // call it.
  main.provide('agentic-apps', {
    // The page still believes in `v1` while the service reports `v3`, which is newer than the `v2`
    // about to be published.
    getApp: async () => ({ ...app, publishedVersionId: 'v3' }),
    getAppVersion: async () => versionOf(3),
    listAppShareMembers: async () => [],
    publishAppVersion,
  });
  const onClose = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <PublishDialog app={app} version={versionOf(2)} replacedId={undefined} onClose={onClose} />
    </QueryClientProvider>,
  );
  const publish = page.getByRole('button', { name: 'Publish' });
  await publish.click();
  await expect.poll(() => document.body.textContent).toContain('Version 3 is published');
  expect(publishAppVersion).not.toHaveBeenCalled();
  // The warning has named version 3, so this second click counts as consent.
  await publish.click();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(publishAppVersion).toHaveBeenCalledWith('v2');
});
