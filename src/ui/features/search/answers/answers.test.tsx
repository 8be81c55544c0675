/*
 * Runs the answer card on a whole results page in a real browser, against a conversation service
 * made of mocks. One subject stands for whatever conversation the page asks for: `say` changes it,
 * and the page sees the change as if the assistant had written. `postUserMessage` records what the
 * page sends. The tests open the page first, then let the assistant speak, then poll for the
 * effect. Their queries differ on purpose: `answerTo` remembers conversations by query for as long
 * as the module lives, so a repeated query would find an old one and post nothing.
 */
import { BehaviorSubject, map, NEVER, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { diffConversation } from '#chat-model/conversation-change.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { getp } from '#mesh/services.ts';
import type { DeletedConversations } from '#services/conversation/contract.ts';
import { searchDriver } from '../driver/use-search-context.ts';
import {
  foundBatch,
  foundResult,
  openResultsPage,
  provideSearchServices,
} from '../testing/open-results-page.tsx';

const { others, searches, events } = provideSearchServices([
  'vqj_2025_11_10_answers_in_serp_two_column',
]);
/**
 * Goes on counting across tests, so ids don't repeat. After a page has asked, `c${count}` is the
 * id of its conversation.
 */
let count = 0;
const question: ConversationMessage = {
  id: 'q',
  status: 'success',
  messageType: { case: 'userMessage', value: { text: 'plan', attachments: [] } },
};
/**
 * The text serves as the id too, so two answers with the same words in one conversation would
 * share an id.
 */
const answer = (text: string, status: ConversationMessage['status'] = 'success') =>
  ({
    id: text,
    status,
    messageType: { case: 'assistantMessage', value: { text, cited: [], context: [] } },
  }) as ConversationMessage;
/**
 * Replays its current value, so a page that subscribes late still gets what was said before.
 */
const conversation$ = new BehaviorSubject<Conversation>({ messages: [], suggestedQueries: [] });
/**
 * Replays nothing: a deletion reaches only those who already listen, as `forgetDeleted` does from
 * the first query on.
 */
const deleted$ = new Subject<DeletedConversations>();
/**
 * Replaces whole fields: `messages` has to list the earlier messages again, while fields left out
 * keep their value.
 */
const say = (change: Partial<Conversation>) =>
  conversation$.next({ ...conversation$.value, ...change });
/**
 * Succeeds unless a test sets another outcome for the next call.
 */
const postUserMessage = vi.fn(async (_request: PostMessageRequest) => {});
others.provide('conversation', {
  createNewConversation: async () => ({ id: `c${++count}`, ...conversation$.value }),
  getConversation: async () => conversation$.value,
  observeConversation: () => conversation$,
  // Sends each state as a change from nothing, so the follower gets the whole conversation every
  // time.
  followConversation: () =>
    conversation$.pipe(map((conversation) => diffConversation(undefined, conversation))),
  conversationsDeletingObservable: () => NEVER,
  conversationsDeletedObservable: () => deleted$,
  updateAssistantMessageProgress: async () => {},
  postUserMessage,
});
beforeEach(() => {
  // Forgets the calls but keeps the implementation, so that call counts start from zero in each
  // test.
  postUserMessage.mockClear();
  // Sets the whole value rather than merging, which drops server ids and suggestions of the test
  // before.
  conversation$.next({ messages: [question], suggestedQueries: [] });
});
// The driver is shared by all tests of this module and would otherwise carry its search into the
// next one.
afterEach(() => searchDriver.stop());

/**
 * Thirty paragraphs, numbered 0 to 29, more than the closed wide card has room for. Finding number
 * 29 shows that the end is there.
 */
const long = Array.from({ length: 30 }, (_, index) => `Sentence ${index} of it.\n\n`).join('');

it('says so when the assistant has ended without a word', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan+Z');
  // Finished with success but empty, which is different from an answer still to come.
  say({ messages: [question, answer('')] });
  await expect.element(screen.getByText('No answer found')).toBeVisible();
});

it('a query that asks for things gets some, under a title of its own, and filters', async () => {
  const { screen, router } = await openResultsPage('/search_results?q=slides+from+Maya');
  const filters = [
    { id: 'slack', type: 'connector', parameters: { connectorId: 'slack', displayName: 'Slack' } },
    { id: 'x', type: 'unknown', parameters: {} },
  ];
  const content = { title: 'Slides of Maya', text: 'These fit best:', filters, results: [] };
  // The plain text is empty, so the title and words found below can only come from `jsonContent`.
  say({ messages: [question, { ...answer(''), jsonContent: { content } }] });
  const card = screen.getByRole('region', { name: 'Answers' });
  await expect.element(card.getByRole('heading', { name: 'Slides of Maya' })).toBeVisible();
  await expect.element(card.getByText('These fit best:')).toBeVisible();
  await screen.getByRole('button', { name: 'Slack', exact: true }).click();
  // `toMatchObject` compares the length of arrays, so this also demands that Slack is the sole
  // filter of the latest search.
  await expect.poll(() => searches.at(-1)).toMatchObject({ filters: [{ id: 'slack' }] });
  expect(router.state.location.search).toContain('q=slides+from+Maya');
});

it('a small window has all of the answer in one column, and what it was made by', async () => {
  await page.viewport(480, 700);
  // The viewport outlives the test, so it is put back even when an expectation fails.
  onTestFinished(() => page.viewport(1280, 800));
  const { screen } = await openResultsPage('/search_results?q=plan+N');
  say({ messages: [question, answer(long)] });
  await expect.element(screen.getByText(/^This experimental feature/)).toBeInTheDocument();
  const card = screen.getByRole('region', { name: 'Answers' }).element();
  // Zero means that nothing is cut off. It is polled because the card's height takes 750ms to
  // follow its content.
  await expect.poll(() => card.scrollHeight - card.clientHeight).toBe(0);
  await expect.element(screen.getByText('Sentence 29 of it.')).toBeInTheDocument();
  await expect.element(screen.getByRole('button', { name: 'See more' })).not.toBeInTheDocument();
});

it('a question of the assistant stands in the answer until the user has written what it asks', async () => {
  const { screen } = await openResultsPage('/search_results?q=make+a+folder');
  const asking = answer('I need to know one more thing.');
  const name = 'ask_clarification';
  const toolCalls = [
    { id: 't', type: 'function', function: { name, arguments: '{"question":"Which name?"}' } },
  ];
  // Tool calls belong in the value of the message, beside its text. `answer` builds a new object
  // each time, so changing it here touches no other test.
  Object.assign(asking.messageType.value ?? {}, { toolCalls });
  say({ messages: [question, asking] });
  await expect.element(screen.getByText('Which name?')).toBeVisible();
  await screen.getByRole('textbox', { name: /follow/i }).fill('Plans');
  await userEvent.keyboard('{Enter}');
  // The call is still unanswered in the conversation, so `postFollowUp` sends a response to 't'
  // along with the user's words.
  await expect
    .poll(() => postUserMessage.mock.lastCall?.[0])
    .toMatchObject({ message: 'Plans', toolResponses: [{ toolCallId: 't', name }] });
});

it('answers the query in a card that keeps its height until the user wants more', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan+A');
  // The first call is the query itself, with the plus of the address read as a space.
  await expect
    .poll(() => postUserMessage.mock.calls[0]?.[0])
    .toMatchObject({
      message: 'plan A',
      clientContext: { clientScenario: 'serp-answer' },
    });
  // Matches the card both while it is busy and once it has its name, and looks it up anew each
  // time in case the element was replaced.
  const card = () => document.querySelector('section[aria-busy], section[aria-label="Answers"]');
  await expect.poll(card).not.toBeNull();
  // Taken while the answer is loading; the streamed and the finished answer are held against it.
  const height = card()?.clientHeight;
  say({ messages: [question, answer('Sentence', 'streaming')] });
  await expect.element(screen.getByRole('region', { name: 'Answers' })).toBeVisible();
  expect(card()?.clientHeight).toBe(height);
  say({ messages: [question, answer(long)] });
  const more = screen.getByRole('button', { name: 'See more' });
  await expect.element(more).toBeVisible();
  expect(card()?.clientHeight).toBe(height);
  await more.click();
  await expect.poll(() => card()?.clientHeight).toBeGreaterThan(height ?? 0);
  // The button has gone with it.
  expect(document.activeElement).toBe(card());
});

it('what is hidden shows as soon as the keyboard reaches it', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan+D');
  // The link comes after all thirty paragraphs, so it lies in the part that is cut off.
  say({ messages: [question, answer(`${long}\n\n[The source](https://docs.example/1)`)] });
  const more = screen.getByRole('button', { name: 'See more' });
  await expect.element(more).toBeVisible();
  const link = screen.getByRole('link', { name: 'The source' }).element();
  // Focus is set directly, as tabbing would depend on what else on the page can take it. The check
  // narrows the type, since `Element` has no `focus`.
  if (link instanceof HTMLElement) link.focus();
  await expect.element(more).not.toBeInTheDocument();
});

it('a question that can’t be sent stays in the field; one that can leads to the chat', async () => {
  const suggestedQueries = ['Who decides?', 'x'.repeat(56), 'Until when?', 'And then?'].map(
    (text) => ({ text }),
  );
  const { screen, router } = await openResultsPage('/search_results?q=plan+B');
  say({
    messages: [question, answer('It is done.')],
    suggestedQueries,
    serverConversationId: 'server-1',
  });
  // Of four suggestions the third still shows and the fourth doesn't. Waiting for the third first
  // makes the absence of the fourth mean something.
  await expect.element(screen.getByRole('button', { name: 'Until when?' })).toBeVisible();
  await expect.element(screen.getByRole('button', { name: 'And then?' })).not.toBeInTheDocument();
  const field = screen.getByPlaceholder('Ask Vesk a follow-up question...');
  // Set only now: the query was posted before its conversation showed, so the failure hits the
  // follow-up. It holds for one call, and the second try succeeds.
  postUserMessage.mockRejectedValueOnce(new Error('offline'));
  await field.fill('What does it cost?');
  await userEvent.keyboard('{Enter}');
  await expect.element(screen.getByText(/Something went wrong/)).toBeVisible();
  await expect.element(field).toHaveValue('What does it cost?');
  // Gives the field the focus again, so that Enter reaches it.
  await field.click();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => router.state.location.pathname).toBe('/chat');
  // The chat is opened by the id from the server, not by the local `c…` one.
  expect(router.state.location.search).toBe('?serverConversationId=server-1');
  expect(postUserMessage.mock.lastCall?.[0]).toMatchObject({
    message: 'What does it cost?',
    clientContext: { clientScenario: 'serp-follow-up' },
  });
});

it('whoever has gone elsewhere before their question is sent stays there', async () => {
  const { screen, router } = await openResultsPage('/search_results?q=plan+F');
  say({ messages: [question, answer('It is done.')], serverConversationId: 'server-1' });
  const field = screen.getByPlaceholder('Ask Vesk a follow-up question...');
  // Keeps the post open until the test resolves it, which leaves time to go elsewhere in between.
  const sent = Promise.withResolvers<void>();
  postUserMessage.mockReturnValueOnce(sent.promise);
  await field.fill('What does it cost?');
  await userEvent.keyboard('{Enter}');
  // Makes sure the question is under way before the page is left.
  await expect
    .poll(() => postUserMessage.mock.lastCall?.[0])
    .toMatchObject({ message: 'What does it cost?' });
  await router.navigate('/settings');
  await expect.element(field).not.toBeInTheDocument();
  sent.resolve();
  // The first answer comes after that to the question, the second one after what that sets off.
  await getp('conversation').getConversation('');
  await getp('conversation').getConversation('');
  // A navigation that has begun but not ended shows only in `navigation.location`; without one,
  // the current location counts. A late jump to the chat would be caught either way.
  const { location, navigation } = router.state;
  expect((navigation.location ?? location).pathname).toBe('/settings');
});

it('reports name the chat beside which a result was opened, and the question that a chip asks', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan+E');
  const ids = { assistRequestId: 'request-1', serverConversationId: 'server-1' };
  const suggestedQueries = [{ text: 'Who decides?' }];
  say({ messages: [question, answer('It is done.')], suggestedQueries, ...ids });
  const chip = screen.getByRole('button', { name: 'Who decides?' });
  await expect.element(chip).toBeVisible();
  // Delivers a result to the page's latest search, so that there is a link to open beside the
  // answer.
  searches.at(-1)?.batches.next(foundBatch([foundResult('Plan E')]));
  await screen.getByRole('link', { name: 'Plan E' }).click();
  // Reports call the server's id `conversationId`; the local id goes in `chatSessionId`.
  const chat = { assistRequestId: 'request-1', conversationId: 'server-1' };
  // A function, so that each poll reads the events reported since the last one.
  const reported = () => events.map(({ properties }) => properties);
  await expect
    .poll(reported)
    .toContainEqual(
      expect.objectContaining({ ...chat, chatSessionId: `c${count}`, launchMethod: 'click' }),
    );
  await chip.click();
  await expect
    .poll(reported)
    .toContainEqual(expect.objectContaining({ ...chat, queryString: 'Who decides?' }));
});

it('a failed answer can be tried again, and a deleted one is asked for anew', async () => {
  const { screen, router } = await openResultsPage('/search_results?q=plan+C');
  say({ messages: [question, answer('No connection', 'error')] });
  const card = screen.getByRole('region', { name: 'Answers' });
  await card.getByRole('button', { name: 'Retry' }).click();
  // One call for the query and one for the retry, which posts the same query into the same
  // conversation.
  await expect.poll(() => postUserMessage.mock.calls.length).toBe(2);
  // The retry puts the question into the conversation a second time, so it needs an id of its own.
  const again = { ...question, id: 'q2' };
  say({ messages: [question, again, answer('It is done.')] });
  await expect.element(card.getByText('It is done.')).toBeVisible();
  // What went wrong later, in the chat, doesn't concern it.
  say({ messages: [question, again, answer('It is done.'), question, answer('No', 'error')] });
  await expect.element(card.getByText('It is done.')).toBeVisible();
  await expect.element(card.getByText('No')).not.toBeInTheDocument();

  // Leaves the results page first, so that coming back has to ask `answerTo` again.
  await router.navigate('/');
  await expect.element(screen.getByText('Another page')).toBeVisible();
  // Names the conversation by its local id, which is what `forgetDeleted` compares with.
  deleted$.next({ conversationIds: [`c${count}`] });
  await router.navigate('/search_results?q=plan+C');
  // Two posts from before and one for the new conversation. Had the old one been kept, going back
  // would have found it and the count would stay at 2.
  await expect.poll(() => postUserMessage.mock.calls.length).toBe(3);
});
