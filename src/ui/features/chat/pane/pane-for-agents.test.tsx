/*
 * Takes the pane through the life of an agent's trial run: disabled, sent a first message by
 * configuration, stopped, failed, and disabled again. Messages go to the override and are
 * collected in `taken`, while the conversation is changed by hand to play the run's part. One pane
 * is rendered and then rerendered, so the steps depend on their order.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import type { ChatPaneProps } from '../chat-part.ts';
import { createAnswer, createQuestion, provideConversations } from '../testing/conversations.ts';
import { ConversationChatPane } from './conversation-chat-pane.tsx';

const main = startTestProcess();
const { posted, change } = provideConversations(main);
main.provide('product-logging', { reportQepEvent: async () => {} });

const button = (name: string) => page.getByRole('button', { name });

test('an agent is tried in a chat without anything else, asked when it is ready, and stopped', async () => {
  // Keeps the abort signal with each request, so that stopping can be checked later.
  const taken: [PostMessageRequest, AbortSignal][] = [];
  const pane = (props: ChatPaneProps) => (
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <div style={{ height: 600 }}>
          <ConversationChatPane
            conversationId="run"
            variant="workflow-agent-preview"
            placeholder="Try it"
            overridePostUserMessage={(request, stop) => void taken.push([request, stop])}
            {...props}
          />
        </div>
      </MemoryRouter>
    </QueryClientProvider>
  );
  const screen = await renderInTheme(pane({ isInputDisabled: true }));
  await expect.element(page.getByPlaceholder('Try it')).toBeDisabled();
  // This variant draws no title, and with it go the heading and the buttons for the whole chat.
  expect(page.getByRole('heading').elements()).toEqual([]);
  expect(page.getByRole('button').elements()).toHaveLength(1);

  const autoSubmitConfig = { message: 'Collect **questions**', attachments: [] };
  await screen.rerender(pane({ autoSubmitConfig }));
  await expect
    .poll(() => taken.map(([{ message }]) => message))
    .toEqual([autoSubmitConfig.message]);
  // The override takes the message in place of the usual way of posting, so nothing may arrive
  // there.
  expect(posted).toEqual([]);
  // The run is brought in by whoever has taken the message.
  const messages = [createQuestion(autoSubmitConfig.message), createAnswer('Half', 'streaming')];
  // The question now comes back with its Markdown; in this variant it is rendered, so
  // '**questions**' has to end up in a STRONG element.
  change('run', { messages });
  await expect.element(page.getByText('questions')).toHaveProperty('tagName', 'STRONG');
  await button('Stop turn').click();
  // Stopping reaches the taker through the signal it was given with the message.
  expect(taken[0]?.[1].aborted).toBe(true);
  // Neither the rerender nor stopping may submit the configured message a second time.
  expect(taken).toHaveLength(1);

  change('run', { messages: [createQuestion('More'), createAnswer('It failed', 'error')] });
  await expect.element(button('Retry')).toBeVisible();
  // Disabling the input takes `retry` away from the pane, so the button has to go though the
  // failed answer stays.
  await screen.rerender(pane({ isInputDisabled: true }));
  await expect.element(button('Retry')).not.toBeInTheDocument();
});
