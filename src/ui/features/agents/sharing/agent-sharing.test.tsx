/*
 * Runs the sharing hook against a service whose answers the test changes between two mounts. The
 * second mount must show the new answers, although both share one query client. After that an
 * invitation must not lower a right that somebody has, and a person who has left the list must not
 * be changed.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AgentSharing, AppShareMember } from '#services/agentic-apps/contract.ts';
import { useAgentSharing } from './use-agent-sharing.ts';

test('who opens the sharing again learns what colleagues have changed, and takes no right by an invitation', async () => {
  const main = startTestProcess();
  // These two variables play the cloud. The service reads them at each call, so an assignment
  // changes the next answer.
  let sharing: AgentSharing = { accessLevel: 'invited', permission: 'use' };
  let members: string[] = [];
  const shareApp = vi.fn(async () => app);
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => ({ ...app, sharing }),
    listAppShareMembers: async () =>
      members.map((email) => ({ email, permission: 'edit' }) as AppShareMember),
    shareApp,
  });
  const app = { appId: 'radar', sharing } as AgenticApp;
  // With this setting cached data counts as fresh for good, so the second mount asks again at once
  // only because the hook's query demands it.
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: Infinity } } });
  const open = () =>
    renderHook(() => useAgentSharing(app), {
      wrapper: ({ children }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    });
  const before = await open();
  await vi.waitFor(() => expect(before.result.current.isLoading).toBe(false));
  await before.unmount();
  sharing = { accessLevel: 'team', permission: 'edit' };
  members = ['yara@example.com'];
  const { result } = await open();
  await vi.waitFor(() =>
    expect(result.current).toMatchObject({ sharing, members: [{ email: 'yara@example.com' }] }),
  );
  const invitees = ['Yara@example.com', 'ada@example.com'].map((email, userId) => ({
    '.tag': 'user' as const,
    email,
    userId,
  }));
  await result.current.invite(invitees, 'use');
  // Both are invited to use. Yara has edit already and keeps it, Ada gets use, and one call
  // carries both.
  const membersToAdd = [{ permission: 'edit' }, { permission: 'use' }];
  expect(shareApp.mock.calls).toMatchObject([['radar', { membersToAdd }]]);

  const [yara] = result.current.members;
  // The list is emptied behind the hook's back, so its fresh look finds nobody and it answers
  // false.
  members = [];
  expect(yara && (await result.current.changePermission({ ...yara, userId: 5 }, 'edit'))).toBe(
    false,
  );
});
