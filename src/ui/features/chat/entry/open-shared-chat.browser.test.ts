import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { openSharedChat } from './open-shared-chat.ts';

test('whoever reads a shared chat has the document that was written in it, and keeps what they change there', async () => {
  const main = startTestProcess();
  const conversation = { id: 'theirs', draft: { content: 'Dear Ann' } };
  main.provide('hvk-api', { callApiV2: (async () => ({ conversation, messages: [] })) as never });
  let kept = { written: '', sent: '' };
  main.provide('unsent-texts', {
    readText: async () => kept,
    async keepText(_, text) {
      kept = text;
    },
  });
  const updateConversationDraft = vi.fn(async () => ({}) as never);
  main.provide('conversation', {
    createNewConversation: async () => ({ id: 'copy' }) as never,
    getConversation: async () => ({ messages: [], suggestedQueries: [] }),
    replaceAllMessages: async () => {},
    updateConversationDraft,
  });
  await openSharedChat('token');
  expect(updateConversationDraft).toHaveBeenCalledWith('copy', 'Dear Ann');
  await openSharedChat('token');
  expect(updateConversationDraft).toHaveBeenCalledTimes(1);
});
