/*
 * Checks in a browser page when an emptied draft closes and when it stays open. A small component
 * joins the stored conversation to the draft hook: its text tells what the hook says, and a click
 * clears the draft as the user would. `change` alters the conversation from outside the hook.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useConversation } from '../client/conversation-state.ts';
import { provideConversations } from '../testing/conversations.ts';
import { useWriteDraft } from './use-write-draft.ts';

const { change } = provideConversations(startTestProcess());

function Chat() {
  const { conversation } = useConversation('chat');
  const { draft, isShown, changeDraft } = useWriteDraft('chat', conversation);
  return (
    <button type="button" onClick={() => changeDraft('')}>
      {isShown ? `Shown: “${draft}”` : 'Hidden'}
    </button>
  );
}

test('a draft goes when others have cleared it, but stays open for whoever clears it to write on', async () => {
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <Chat />
    </QueryClientProvider>,
  );
  const state = page.getByRole('button');
  // The order counts: a click leaves `lastEdit` at an empty string, after which a clearing from
  // outside would keep the draft open too.
  for (const [clear, expected] of [
    [() => change('chat', { markdownDraft: '' }), 'Hidden'],
    [() => state.click(), 'Shown: “”'],
  ] as const) {
    change('chat', { markdownDraft: 'Old' });
    await expect.element(state).toHaveTextContent('Shown: “Old”');
    await clear();
    await expect.element(state).toHaveTextContent(expected);
  }
});
