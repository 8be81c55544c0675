/*
 * Checks when useRestoredDraft puts back the draft that stood before an answer. Chat is a bare
 * component around the hook: `changeDraft` tells whether the draft was restored, and `shown` lists
 * what the hook returned after each render. Both are module-wide and cleared before each test.
 */
import { useEffect } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import type {
  Conversation,
  ConversationMessage,
  MessageStatus,
  ProgressUpdate,
} from '#chat-model/conversation.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useRestoredDraft } from './use-restored-draft.ts';

startTestProcess().provide('compose', {
  loadDraftVersions: async () => ({ versions: [] }),
  saveDraftVersions: async () => {},
});
const changeDraft = vi.fn();
beforeEach(() => void changeDraft.mockClear());

const shown: string[] = [];
beforeEach(() => void shown.splice(0));

function Chat({ draft, ...conversation }: Partial<Conversation> & { draft: string }) {
  const restored = useRestoredDraft('chat', conversation as Conversation, draft, changeDraft);
  // Has no dependency list, so it runs after each render and a broken draft seen only for a moment
  // is caught too.
  useEffect(() => void shown.push(restored));
  return null;
}

/**
 * The question carries the draft as it stood before, and the answer carries the status under test.
 */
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

// Status alone doesn't decide: 'failed' and 'failed after its end' differ only in their step. In
// the last row there is no earlier draft to go back to.
test.each([
  ['stopped', '# Plan\n\nAll of it', '', 'success', 2, true],
  ['failed', '# Plan\n\nAll of it', 'No connection', 'error', 2, true],
  ['failed after its end', '# Plan\n\nAll of it', 'No connection', 'error', 4, false],
  ['complete', '# Plan\n\nAll of it', 'I made it shorter.', 'success', 4, false],
  ['stopped at the first draft', '', '', 'success', 2, false],
] as const)('an answer that is %s', async (_, before, text, status, step, isRestored) => {
  const progressUpdates = [{ step } as ProgressUpdate];
  // Rendered as streaming first, so the hook sees the answer end in the second render.
  const screen = await renderInTheme(
    <Chat messages={chat(before, '', 'streaming')} draft="# Pl" />,
  );
  await screen.rerender(
    <Chat messages={chat(before, text, status)} progressUpdates={progressUpdates} draft="# Plan" />,
  );
  expect(changeDraft.mock.calls).toEqual(isRestored ? [[before]] : []);
  // What is broken isn't seen, and no step back leads to it.
  expect(shown.includes('# Plan')).toBe(!isRestored);
});

test('a chat that is only opened keeps what was written since', async () => {
  // No streaming render comes before, so the differing draft 'by hand' must not be replaced by
  // 'old'.
  await renderInTheme(<Chat messages={chat('old', '', 'success')} draft="by hand" />);
  expect(changeDraft).not.toHaveBeenCalled();
});
