import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AgentSharing, AppShareMember } from '#services/agentic-apps/contract.ts';
import { useAgentSharing } from './use-agent-sharing.ts';

const openSharing = (app: AgenticApp, client = new QueryClient()) =>
  renderHook(() => useAgentSharing(app), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  });

test('an invitation takes no right from who has the agent already', async () => {
  const main = startTestProcess();
  const sharing: AgentSharing = { accessLevel: 'invited', permission: 'use' };
  const app = { appId: 'radar', sharing } as AgenticApp;
  const shareApp = vi.fn(async () => app);
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => app,
    listAppShareMembers: async () => [
      { email: 'yara@example.com', permission: 'edit' } as AppShareMember,
    ],
    shareApp,
  });
  const { result } = await openSharing(app);
  await vi.waitFor(() => expect(result.current.isLoading).toBe(false));
  const invitees = ['Yara@example.com', 'ada@example.com'].map((email, userId) => ({
    '.tag': 'user' as const,
    email,
    userId,
  }));
  await result.current.invite(invitees, 'use');
  expect(shareApp).toHaveBeenCalledWith(
    'radar',
    expect.objectContaining({
      membersToAdd: [
        { memberKey: { userId: 0 }, permission: 'edit' },
        { memberKey: { userId: 1 }, permission: 'use' },
      ],
    }),
  );
});

test('who opens the sharing of an agent again learns what colleagues have changed', async () => {
  const main = startTestProcess();
  let sharing: AgentSharing = { accessLevel: 'invited', permission: 'use' };
  let members: string[] = [];
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('agentic-apps', {
    getApp: async () => ({ ...app, sharing }),
    listAppShareMembers: async () => members.map((email) => ({ email }) as AppShareMember),
  });
  const app = { appId: 'radar', sharing } as AgenticApp;
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: Infinity } } });
  const open = () => openSharing(app, client);
  const before = await open();
  await vi.waitFor(() => expect(before.result.current.isLoading).toBe(false));
  await before.unmount();
  sharing = { accessLevel: 'team', permission: 'edit' };
  members = ['yara@example.com'];
  const { result } = await open();
  await vi.waitFor(() =>
    expect(result.current).toMatchObject({ sharing, members: [{ email: 'yara@example.com' }] }),
  );
  const [yara] = result.current.members;
  members = [];
  expect(yara && (await result.current.changePermission({ ...yara, userId: 5 }, 'edit'))).toBe(
    false,
  );
});
