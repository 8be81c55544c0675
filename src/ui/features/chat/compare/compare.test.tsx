/*
 * Runs the comparison of two answers in a real page, from picking a second model to giving
 * feedback on the preferred answer, and then checks the rules of chooseAnswerers by table. The
 * service methods provided here write what they are called with into arrays of the module, which
 * the long test polls. In the other direction the test plays the service: it pushes states through
 * the comparison subject and changes the two conversations, and the panes follow. Its steps build
 * on each other, since the conversation id is learned from the first posted question and used to
 * the end.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { BehaviorSubject, NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { AnswerComparison, Answerer } from '#chat-model/compare-pane.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { ConversationAssistantPage } from '../chat-page.tsx';
import { createAnswer, createQuestion, provideConversations } from '../testing/conversations.ts';
import { chooseAnswerers } from './choose-answerers.ts';
import type { CompareMode } from './compare-mode.ts';

const main = startTestProcess();
/**
 * Null means that there is nothing to choose between. As a BehaviorSubject it hands its current
 * value to a late subscriber too.
 */
const comparison = new BehaviorSubject<AnswerComparison | null>(null);
const asked: [PostMessageRequest, Answerer][] = [];
const retried: string[] = [];
const chosen: string[] = [];
/**
 * False at first so that the first choice is rejected and the error can be seen; the test sets it
 * to true before it clicks again.
 */
let canChoose = false;
const conversations = provideConversations(main, {
  observeComparison: () => comparison,
  postComparedMessage: async (...question) => void asked.push(question),
  retryComparedAnswer: async (_, answerId) => void retried.push(answerId),
  async chooseComparedAnswer(id, answerId) {
    if (!canChoose) throw new Error('The cloud is away');
    chosen.push(answerId);
    // The chat takes over the request id of the chosen answer before the comparison ends, which is
    // how the feedback at the end can name the right answer.
    conversations.change(id, { assistRequestId: `request of ${answerId}` });
    comparison.next(null);
  },
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    { featureName: 'vesk_2025_12_10_compare_mode_menu', source: 'experiment_kit', value: true },
  ],
  listenForFeatures: () => NEVER,
});
main.provide('product-logging', { reportQepEvent: async (event) => event });
const feedback: unknown[] = [];
main.provide('hvk-api', {
  callApiV2: (async (name: string, argument: unknown) => {
    // Calls of every name arrive here and get the list of models, but only feedback is recorded.
    // The ids become the names "Tide Large" and "Tide Small" that the menu rows are found by.
    if (name === 'contextEngineAssistApiFeedback') feedback.push(argument);
    const models = ['Large', 'Small'].map((id) => ({ id, display_name: `Tide ${id}` }));
    return { models };
  }) as never,
});

const pane = (name: string) => page.getByRole('region', { name });
const textOf = (name: string) => pane(name).query()?.textContent;
const prefer = (name: string) => pane(name).getByRole('button', { name: 'I prefer this response' });
/**
 * Only the beginning of the accessible name has to match, so a row may go on with other text.
 */
const row = (name: string, role = 'menuitemradio') =>
  page.getByRole(role, { name: new RegExp(`^${name}`) });

test('two models are asked, and the user chooses one of their answers', async () => {
  const router = createMemoryRouter([{ path: '/chat', Component: ConversationAssistantPage }], {
    initialEntries: ['/chat'],
  });
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <div style={{ height: 700 }}>
        <RouterProvider router={router} />
      </div>
      <ModalHost />
    </QueryClientProvider>,
  );
  const field = page.getByLabelText('Message to Vesk');
  await page.getByRole('button', { name: 'Compare two responses' }).click();
  await row('Model').click();
  await row('Right model', 'menuitem').click();
  await row('Tide Small').click();
  await userEvent.keyboard('{Escape}{Escape}');
  await field.fill('Where is it?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => asked).toMatchObject([[{ message: 'Where is it?' }, { model: 'Small' }]]);
  // toMatchObject lets additional properties pass, so that the left question names no model needs
  // a check of its own.
  expect(asked[0]?.[0]).not.toHaveProperty('model');
  // The ordinary way of posting must stay unused, or the question would be asked once more.
  expect(conversations.posted).toEqual([]);

  const id = asked[0]?.[0].conversationId ?? '';
  // Taken after the question was posted, because useComparison drops a comparison that is older
  // than a message on its way.
  const askedAt = Date.now();
  // Left comes first, and without endedAt both answers count as being under way.
  comparison.next([
    { conversationId: id, askedAt },
    { conversationId: 'other', askedAt },
  ]);
  const question = createQuestion('Where is it?');
  conversations.change(id, { messages: [question, createAnswer('Perhaps', 'streaming')] });
  conversations.change('other', { messages: [question, createAnswer('No idea', 'error')] });
  await expect.poll(() => textOf('Response 1')).toMatch(/Responding….*Perhaps/);
  await expect.element(prefer('Response 1')).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Stop turn' })).toBeVisible();
  await expect.poll(() => textOf('Response 2')).toMatch(/This response failed.*No idea/);
  // The retry names the conversation of the failed answer, not the chat that shows both panes.
  await pane('Response 2').getByRole('button', { name: 'Retry' }).click();
  await expect.poll(() => retried).toEqual(['other']);

  conversations.change(id, { messages: [question, createAnswer('In the harbor')] });
  conversations.change('other', { messages: [question, createAnswer('At sea')] });
  // The heading and the time run together in the text. 2500 ms has ended below ten seconds and
  // keeps one digit, so "Response 1" and "2.5s" read "Response 12.5s"; 61 seconds go past the
  // minute, so "Response 2" and "01:01" read "Response 201:01".
  comparison.next([
    { conversationId: id, askedAt, endedAt: askedAt + 2500 },
    { conversationId: 'other', askedAt, endedAt: askedAt + 61_000 },
  ]);
  await expect.poll(() => textOf('Response 1')).toMatch(/^Response 12\.5s/);
  await expect.poll(() => textOf('Response 2')).toMatch(/^Response 201:01/);
  await prefer('Response 2').click();
  await expect.element(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  canChoose = true;
  // That this second click works shows that the failed choice has been taken back.
  await prefer('Response 2').click();
  await expect.poll(() => chosen).toEqual(['other']);

  const dialog = page.getByRole('dialog', { name: 'What made this response better?' });
  await dialog.getByRole('textbox').fill('It knows the way');
  await dialog.getByRole('button', { name: 'Submit' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The right answer was chosen, so its request id is expected, though the dialog belongs to the
  // chat of the left one.
  expect(feedback).toMatchObject([
    { feedback: 'It knows the way', request_id: 'request of other' },
  ]);
  await expect.element(field).toHaveFocus();
  await expect.element(pane('Response 1')).not.toBeInTheDocument();
});

const picked: Answerer = { model: 'large', agentIds: ['sales'] };
// Each row holds the mode, then who answers on the left and on the right. Without a pair in the
// mode both sides get what is picked in the chat; comparing by agent leaves a pair of models
// unused, as "x" and "y" show.
test.each<[CompareMode, Answerer, Answerer]>([
  [{ by: 'model' }, picked, picked],
  [{ by: 'model', model: ['', 'small'] }, { agentIds: ['sales'] }, { ...picked, model: 'small' }],
  [{ by: 'agent', agent: [undefined, ''], model: ['x', 'y'] }, picked, { model: 'large' }],
  // Cowork has a model of its own.
  [
    { by: 'agent', agent: ['write', 'cowork'] },
    { ...picked, agentIds: ['write'] },
    { agentIds: ['cowork'] },
  ],
])('in the mode %j, %j and %j answer', (mode, left, right) => {
  expect(chooseAnswerers(mode, picked)).toEqual([left, right]);
});
