import { expect, test } from 'vitest';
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
  let markdownDraft = '';
  main.provide('conversation', {
    createNewConversation: async () => ({ id: 'copy' }) as never,
    getConversation: async () => ({ messages: [], suggestedQueries: [], markdownDraft }),
    replaceAllMessages: async () => {},
    async updateConversationDraft(_, draft) {
      markdownDraft = draft;
      return {} as never;
    },
  });
  await openSharedChat('token');
  expect(markdownDraft).toBe('Dear Ann');
  // The copy still equals the draft as last read, so the owner's new text replaces it.
  conversation.draft.content = 'Dear Anna';
  await openSharedChat('token');
  expect(markdownDraft).toBe('Dear Anna');
  // The user has now written in the copy: it differs from the remembered 'Dear Anna', and 'Dear
  // all' must not overwrite it.
  markdownDraft = 'Dear Anna, hello';
  conversation.draft.content = 'Dear all';
  await openSharedChat('token');
  expect(markdownDraft).toBe('Dear Anna, hello');
});
