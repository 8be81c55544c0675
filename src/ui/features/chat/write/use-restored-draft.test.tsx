import { beforeEach, expect, test, vi } from 'vitest';
import type { ConversationMessage, MessageStatus } from '#chat-model/conversation.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useRestoredDraft } from './use-restored-draft.ts';

startTestProcess().provide('compose', {
  loadDraftVersions: async () => ({ versions: [] }),
  saveDraftVersions: async () => {},
});
const changeDraft = vi.fn();
beforeEach(() => void changeDraft.mockClear());

function Chat({ messages, draft }: { messages: ConversationMessage[]; draft: string }) {
  useRestoredDraft('chat', messages, { draft, changeDraft } as never);
  return null;
}

const chat = (before: string, text: string, status: MessageStatus) =>
  [
    {
      id: 'question',
      status: 'success',
      messageType: {
        case: 'userMessage',
        value: { agentPayload: JSON.stringify({ markdownContent: before }) },
      },
    },
    { id: 'answer', status, messageType: { case: 'assistantMessage', value: { text } } },
  ] as ConversationMessage[];

test.each([
  ['stopped', '# Plan\n\nAll of it', '', 'success', true],
  ['failed', '# Plan\n\nAll of it', 'No connection', 'error', true],
  ['complete', '# Plan\n\nAll of it', 'I made it shorter.', 'success', false],
  ['stopped at the first draft', '', '', 'success', false],
] as const)('an answer that is %s', async (_, before, text, status, isRestored) => {
  const screen = await renderInTheme(
    <Chat messages={chat(before, '', 'streaming')} draft="# Pl" />,
  );
  await screen.rerender(<Chat messages={chat(before, text, status)} draft="# Plan" />);
  expect(changeDraft.mock.calls).toEqual(isRestored ? [[before]] : []);
});

test('a chat that is only opened keeps what was written since', async () => {
  await renderInTheme(<Chat messages={chat('old', '', 'success')} draft="by hand" />);
  expect(changeDraft).not.toHaveBeenCalled();
});
