/*
 * Checks that the hook's messages follow the fake service's list of wishes, first through a second
 * mount and then while that mount stays open. Both mounts share one QueryClient, so the second can
 * begin with what the first has cached.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AgenticApp, AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { agenticAppKey } from '../model/agent-queries.ts';
import { useBuildChat } from './use-build-chat.ts';

test('what colleagues say to the builder is in the talk of who opens the agent again, or has it open', async () => {
  /** What the cloud has: each wish has brought a version. */
  let wishes = ['Tell the risks'];
  using main = startTestProcess();
  main.provide('agentic-apps', {
    // The text of a wish doubles as its version's id, so one more wish changes the latest version,
    // the list of versions and the talk together.
    getApp: async () => ({ latestVersionId: wishes.at(-1) }) as AgenticApp,
    listAppVersions: async () => wishes.map((versionId) => ({ versionId }) as AgenticAppVersion),
    getBuildAppConversationHistory: async () => ({
      conversationId: 'talk',
      isBuilding: false,
      messages: wishes.map((text) => {
        const value = { text, attachments: [] };
        return {
          id: text,
          messageType: { case: 'userMessage', value },
        } as unknown as ConversationMessage;
      }),
    }),
  });
  // By default cached answers count as fresh for a minute, so mounting again gives such queries no
  // reason of their own to ask the service.
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: 60_000 } } });
  const open = () =>
    renderHook(() => useBuildChat('radar'), {
      wrapper: ({ children }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    });
  const first = await open();
  await vi.waitFor(() => expect(first.result.current.messages).toHaveLength(1));
  await first.unmount();

  wishes = [...wishes, 'And the costs'];
  const { result } = await open();
  await vi.waitFor(() => expect(result.current.messages).toHaveLength(2));

  wishes = [...wishes, 'No names'];
  // As when its user comes back to the window.
  await client.refetchQueries({ queryKey: agenticAppKey('radar') });
  // The agent now names 'No names' as its latest version. While the versions in hand lack that id,
  // the hook takes its talk to be behind and reloads it.
  await vi.waitFor(() => expect(result.current.messages).toHaveLength(3));
});
