/*
 * Draws the chat page in a browser and plays the services behind it, so that whole paths are
 * checked from the keyboard to the request. A test pushes states of a conversation with `change`,
 * acts on the page, and reads from `posted` what was sent. `posted` is emptied before each test,
 * but the conversations, the default store, the query client, `leftText` and the lists of events
 * and drafts live on through the file. Tests therefore take new chats or ids of their own, or put
 * back what they changed. Most checks poll, since the page reacts some time after a change.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { getDefaultStore } from 'jotai';
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { NEVER } from 'rxjs';
import { beforeEach, expect, it, onTestFinished } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { messageToProto } from '#chat-model/message-conversion.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { neverSettles } from '#runtime/time-limit.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { sourcesOf } from '#ui/features/sources/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { scroller as scrollerClass } from '#ui/thread/thread.css.ts';
import { messageOptionsAtom } from './assistant/chat-state.ts';
import { dailySummaryConversationIdAtom } from './assistant/daily-summary.ts';
import { ConversationAssistantPage } from './chat-page.tsx';
import { openSharedChat } from './entry/open-shared-chat.ts';
import { takeUnsent } from './entry/unsent-work.ts';
import { chatPreferences } from './preferences/chat-preferences.ts';
import { createAnswer, createQuestion, provideConversations } from './testing/conversations.ts';

const main = startTestProcess();
/**
 * The callback uses `conversations` before the constant has its value. That works because it runs
 * later, when the page replaces messages; the new list then comes back to the page like a change
 * by the service.
 */
const conversations = provideConversations(main, {
  async replaceAllMessages(id, messages) {
    conversations.change(id, { messages });
  },
});
const { posted, change } = conversations;
/**
 * The flags that are on for the whole file. The banner above the field and the search within the
 * chat are tested below.
 */
const features = [
  'context_engine_2026_04_22_connector_suggestion_banner',
  'vesk_chat_2026_04_10_search_within_chat',
] as const;
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () =>
    features.map((featureName) => ({ featureName, source: 'experiment_kit', value: true })),
  // Neither emits nor completes: the flags stay as they were first read.
  listenForFeatures: () => NEVER,
});
/**
 * Gathers events over the whole file. A test that counts them has to empty it first; one that
 * looks for a single event must reckon with those of earlier tests.
 */
const reported: QepEvent[] = [];
const keptDrafts: string[] = [];
main.provide('compose', {
  loadDraftVersions: async () => ({ versions: [] }),
  // `void` drops the new length that `push` returns, so that the promise resolves to nothing.
  saveDraftVersions: async (draftId) => void keptDrafts.push(draftId),
});
/** What an earlier run of the application has left in a form. */
let leftText = '';
// There is one text for all ids. A chat with a new id therefore finds what another chat has left,
// as after a restart of the application.
main.provide('unsent-texts', {
  readText: async () => ({ written: leftText, sent: '' }),
  keepText: async (_, { written }) => {
    leftText = written;
  },
});
main.provide('product-logging', { reportQepEvent: async (event) => void reported.push(event) });
main.provide('vesk-connectors', {
  getConnections: async () => [],
  listenForConnections: () => NEVER,
  // Jira is listed as a connector while `getConnections` knows no connection. The offer to connect
  // it depends on both.
  getCachedOrListConnectors: async () => [{ id_attrs: { type: 'jira' } }] as never,
});
const theirs = createAnswer('Theirs');
const sharedChat = { id: 'theirs', title: 'Buoys', owner: { display_name: 'Oliver Ashworth' } };
/**
 * Tokens in here are answered with a 404. The test of a link that ends while its chat is open adds
 * one and takes it out again.
 */
const endedLinks = new Set(['old']);
/** Lets the link "slow" open. */
let slowAnswer: (() => void) | undefined;
main.provide('hvk-api', {
  callApiV2: (async (_: string, argument?: { sharing_token?: string }) => {
    // The token chooses the answer: "old" fails, "slow" waits to be released, "token" opens the
    // chat. A call without a token has the empty string and ends in the default case, which stays
    // open for good, so what depends on it neither succeeds nor fails.
    const token = argument?.sharing_token ?? '';
    if (endedLinks.has(token)) throw new ApiResponseError('get_user_conversation', 404, {});
    if (token === 'slow') {
      // The resolver is stored when the request arrives. A defined `slowAnswer` thus also tells a
      // test that the page has asked.
      await new Promise<void>((resolve) => {
        slowAnswer = resolve;
      });
    }
    switch (token) {
      case 'slow':
      case 'token':
        return {
          conversation: sharedChat,
          messages: [toTaggedJson(ConversationMessageProtoSchema, messageToProto(theirs))],
        };
      default:
        return neverSettles;
    }
  }) as never,
});
beforeEach(() => {
  // Emptied in place, because `posted` is the very array that the conversations write to; a new
  // array would no longer receive anything.
  posted.length = 0;
});

/**
 * Opens the page at an address of `/chat`, with the state that a launch would bring. It returns
 * once the field is visible, so it suits chats that can be read; `openUnreadable` is for the
 * others.
 */
async function openChat(path = '/chat', state?: object) {
  const element = (
    <>
      <ConversationAssistantPage />
      <ModalHost />
    </>
  );
  // The router takes path and search apart: "/chat?conversationId=draft" is cut after five
  // characters and leaves "?conversationId=draft", and "/chat" leaves nothing.
  const router = createMemoryRouter([{ path: '/chat', element }], {
    initialEntries: [{ pathname: '/chat', search: path.slice('/chat'.length), state }],
  });
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <div style={{ height: 700 }}>
        <RouterProvider router={router} />
      </div>
    </QueryClientProvider>,
  );
  await expect.element(field()).toBeVisible();
  // The address and the id are functions since the page changes its own address. The id is empty
  // when the address has no `conversationId`, for example once `serverConversationId` has taken
  // its place, so a test that needs it later has to read it before.
  return {
    router,
    address: () => router.state.location.pathname + router.state.location.search,
    id: () => new URLSearchParams(router.state.location.search).get('conversationId') ?? '',
  };
}

const notes = {
  type: 'local_file_content',
  uuid: 'notes',
  fileName: 'notes.txt',
  content: 'Roses',
} as ChatSource;

const field = () => page.getByLabelText('Message to Vesk');
/**
 * The texts of the messages in the order of the page, read anew with each call, so that it can be
 * polled. A failed answer is shown as an alert and isn't among them.
 */
const articles = () =>
  page
    .getByRole('article')
    .elements()
    .map(({ textContent }) => textContent);

it('asks what it was opened with, once, and gets its lasting address from the answer', async () => {
  const search = '6f2f0a52-21a3-4a6e-9d0e-6a8a7d9c5b11';
  const fields = { message: 'Where is it?', originatingSearchSessionId: search };
  const { router, address, id } = await openChat('/chat', {
    ...createChatLaunchRequest('omnibox_ask_query', fields),
    traceMetadata: { nux_pill_type: 'status' },
  });
  await expect.element(field()).toHaveFocus();
  // There before the service has said anything.
  await expect.poll(articles).toEqual(['Where is it?']);
  await expect
    .poll(() => posted)
    .toMatchObject([{ message: 'Where is it?', conversationId: id() }]);
  // The launch request has been taken out of the history entry. Were it still there, coming back
  // to the entry could ask the question a second time.
  expect(router.state.location.state).toBeNull();
  // The two parts come by different ways, one from the fields of the launch and one from its trace
  // metadata, and both have to be in the same event.
  const origin = { searchSessionId: search, nux_pill_type: 'status' };
  expect(reported.find(({ object }) => object === 'chat_message')?.properties).toMatchObject(
    origin,
  );

  const question = createQuestion('Where is it?');
  // The service now has the question that the page has been showing by itself. It takes the place
  // of the one on its way; the two texts below show that it isn't there twice.
  change(id(), { messages: [createQuestion('Where is it?', 'pending')] });
  change(id(), {
    messages: [question, createAnswer('In the', 'streaming')],
    serverConversationId: 'server-1',
  });
  await expect.poll(address).toBe('/chat?serverConversationId=server-1');
  await expect.poll(articles).toEqual(['Where is it?', expect.stringContaining('In the')]);
  // Neither the change of address nor the arriving answer has sent the question again.
  expect(posted).toHaveLength(1);
});

it('Enter sends, unless letters are composed or an answer runs; Stop takes the place of Send', async () => {
  const { id } = await openChat('/chat', { reset: true });
  await field().fill('One');
  // Shift and Enter begin a new line, which the message below has as "One\ntwo".
  await userEvent.keyboard('{Shift>}{Enter}{/Shift}two');
  const input = field().element() as HTMLTextAreaElement;
  // Made by hand to carry `isComposing`. It has to bubble, because React listens at the root of
  // its tree and not at the field.
  const composing = { key: 'Enter', isComposing: true, bubbles: true, cancelable: true };
  input.dispatchEvent(new KeyboardEvent('keydown', composing));
  expect(posted).toEqual([]);
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toMatchObject([{ message: 'One\ntwo' }]);
  expect(input.value).toBe('');

  // A pending question means that a turn is running. Enter must now leave "Three" in the field,
  // and the button that sent before stops the turn.
  change(id(), { messages: [createQuestion('One\ntwo', 'pending')] });
  await field().fill('Three');
  await userEvent.keyboard('{Enter}');
  await page.getByRole('button', { name: 'Stop turn' }).click();
  await expect.poll(() => conversations.cancelled).toEqual([id()]);
  await expect.element(field()).toHaveFocus();
  expect(input.value).toBe('Three');
  // Still the first question alone: the Enter during the turn was neither sent nor kept for later.
  expect(posted).toHaveLength(1);
  // Stopped before it was answered, it can be asked again.
  change(id(), { messages: [createQuestion('One\ntwo')] });
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.poll(() => posted).toMatchObject([{}, { message: 'One\ntwo' }]);
});

it('a double click on Send doesn’t stop the answer', async () => {
  const { id } = await openChat('/chat', { reset: true });
  change(id(), { messages: [createQuestion('One'), createAnswer('Two')] });
  await field().fill('Three');
  // The first click sends, and the Stop button then stands where Send was, right under the second
  // click.
  await page.getByRole('button', { name: 'Send', exact: true }).dblClick();
  await expect.poll(() => posted).toMatchObject([{ message: 'Three' }]);
  // Checks for this chat's id and not for an empty list, because an earlier test has stopped a
  // turn and its id may still be there.
  expect(conversations.cancelled).not.toContain(id());
});

it('the field says that everything is written as a draft, once that is chosen for all chats', async () => {
  await openChat('/chat', { reset: true });
  await expect.element(field()).toHaveAttribute('placeholder', 'Ask anything…');
  const { queryKey } = chatPreferences.selectedAgent;
  // The query client is shared by the file, so the choice is undone even if a check fails. It is
  // registered before the value is set for that reason.
  onTestFinished(() => void queryClient.setQueryData(queryKey, null));
  queryClient.setQueryData(queryKey, 'write');
  await expect
    .element(field())
    .toHaveAttribute('placeholder', 'Ask Vesk to write or change something…');
});

it('a suggestion that is chosen by keys gives the keyboard to the field', async () => {
  const { id } = await openChat('/chat', { reset: true });
  const suggestedQueries = [{ text: 'And when?' }];
  change(id(), { messages: [createAnswer('Up')], suggestedQueries });
  const suggestion = page.getByRole('button', { name: 'And when?' });
  await expect.element(suggestion).toBeVisible();
  // Given the focus by hand and pressed with Enter, as by someone without a mouse. Once chosen,
  // the suggestion has done its work, and the user must be able to go on typing.
  (suggestion.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toMatchObject([{ message: 'And when?' }]);
  await expect.element(field()).toHaveFocus();
});

it('a failed answer is asked for again with its agents, and what the field holds stays there', async () => {
  const { id } = await openChat('/chat', { reset: true });
  const question = createQuestion('Draft it');
  // Narrows the type of the message for the lines below; `createQuestion` makes a user message, so
  // it isn't expected to throw.
  if (question.messageType.case !== 'userMessage') throw new Error('It is a question');
  Object.assign(question.messageType.value, { agentIds: ['write'], agentPayload: '{"a":1}' });
  change(id(), { messages: [question, createAnswer('Connection interrupted', 'error')] });
  await field().fill('Later');
  await page.getByRole('alert').getByRole('button', { name: 'Retry' }).click();
  await expect
    .poll(() => posted)
    .toMatchObject([{ message: 'Draft it', agentIds: ['write'], agentPayload: '{"a":1}' }]);
  // Another try sends the text of the old question. The field isn't its source and must not be
  // emptied by it.
  await expect.element(field()).toHaveValue('Later');
  // Only the second one says that it is a retry.
  await expect.poll(() => articles().at(-1)).toBe('RetryDraft it');
  // Both places hold the same object and so the same id. The second is marked as a retry because a
  // question with the same text stands before it; the first has none before it and stays as it
  // was.
  change(id(), { messages: [question, createAnswer('Interrupted', 'error'), question] });
  await expect.poll(articles).toEqual(['Draft it', 'RetryDraft it']);
  // The first one never got to the cloud, so there is nothing to tell them apart.
  change(id(), { messages: [{ ...question, id: 'again' }] });
  await expect.poll(articles).toEqual(['Draft it']);
});

it('a question that is stopped before it has left is back in the field, and never leaves', async () => {
  const { id } = await openChat('/chat', { reset: true });
  // Keeps the reading of the stack open, so that the question is held up while its attachments are
  // gathered and can be stopped before anything is posted.
  const reading = Promise.withResolvers<{ items: [] }>();
  main.provide('stacks', { listStackItems: () => reading.promise } as never);
  sourcesOf(id()).add([{ type: 'stack', stackId: 'plans', stackName: 'Plans' }]);
  await field().fill('What is planned?');
  await userEvent.keyboard('{Enter}');
  await page.getByRole('button', { name: 'Stop turn' }).click();
  await expect.element(field()).toHaveValue('What is planned?');
  expect(articles()).toEqual([]);
  // The reading ends after the stop. If the first question went on from here, it would be posted
  // next to the second one, and the check at the end, which allows one request, would fail.
  reading.resolve({ items: [] });
  await field().fill('Never mind');
  await page.getByRole('button', { name: 'Send' }).click();
  await expect.poll(() => posted).toMatchObject([{ message: 'Never mind' }]);
});

it('what was only done on a card isn’t done again by another try', async () => {
  const { id } = await openChat('/chat', { reset: true });
  // An empty text together with a `flairAction` is what marks a question as done on a card alone.
  // With some text it could be asked again.
  const action = createQuestion('');
  if (action.messageType.case !== 'userMessage') throw new Error('It is a question');
  action.messageType.value.flairAction = { envelope_id: 'meeting', action_id: 'approve' };
  change(id(), { messages: [createAnswer('Shall I?'), action, createAnswer('It is made')] });
  // Waits for the buttons below the last answer. Without this, the missing Retry could just mean
  // that nothing is drawn yet.
  await expect.element(page.getByRole('button', { name: 'Copy answer' }).last()).toBeVisible();
  expect(page.getByRole('button', { name: 'Retry' }).elements()).toEqual([]);
});

it('a question is there once, also when the failed ones before it go', async () => {
  const { id } = await openChat('/chat', { reset: true });
  const failed = [createQuestion('One'), createAnswer('No connection', 'error')];
  // The same failed pair stands at both ends, so texts and ids occur twice among the five messages
  // that are there before "Three" is sent.
  change(id(), { messages: [...failed, createQuestion('Two'), ...failed] });
  await field().fill('Three');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => articles().at(-1)).toBe('Three');
  // The list shrinks from five messages to two while a question is new in it. Whoever compared
  // lengths would miss its arrival and show "Three" twice.
  change(id(), { messages: [createQuestion('Three'), createAnswer('Here')] });
  await expect.poll(articles).toEqual(['Three', 'Here']);
  // Send is back, so the page has also stopped waiting for the message that was on its way.
  await expect.element(page.getByRole('button', { name: 'Send' })).toBeVisible();
});

it('a chat about a folder offers what can be done with its files', async () => {
  const { id } = await openChat('/chat', { reset: true });
  // The scope is set on the options of the chat. The button depends on it, and the request has to
  // carry it along.
  getDefaultStore().set(messageOptionsAtom(id()), { kqzSearchScope: 'id:1' });
  await page.getByRole('button', { name: 'Organize files in the folder' }).click();
  const message = 'Provide suggestions for organizing files in this folder';
  await expect.poll(() => posted).toMatchObject([{ message, kqzSearchScope: 'id:1' }]);
});

it('the assistant gets the draft with what was written just before sending', async () => {
  change('draft', { messages: [createAnswer('Here it is')], markdownDraft: 'Dear Ann' });
  await openChat('/chat?conversationId=draft');
  await field().fill('Shorter');
  // The element is found before the typing and clicked directly. A click through the page would
  // first wait for the button and give the draft time to be saved, and this test is about the
  // moment before that.
  const send = page.getByRole('button', { name: 'Send' }).element() as HTMLElement;
  await page.getByRole('complementary').getByText('Dear Ann').click();
  await userEvent.keyboard('{End}{Enter}X');
  send.click();
  await expect.poll(() => posted).toMatchObject([{ message: 'Shorter', agentIds: ['write'] }]);
  const payload = JSON.parse(posted[0]?.agentPayload ?? '');
  // Enter begins a new paragraph, hence the two line breaks between the text and the "X".
  expect(payload.markdownContent).toBe('Dear Ann\n\nX');
});

it('what is written into a draft outlasts another try of the answer before', async () => {
  const question = createQuestion('Shorter');
  // The old request has another text of the draft than the chat has now. Another try normally
  // sends the old payload again; after a change by the user it must give way to the draft on the
  // screen.
  const agentPayload = JSON.stringify({ markdownContent: 'Dear Ann, dear Bob' });
  Object.assign(question.messageType.value ?? {}, { agentIds: ['write'], agentPayload });
  change('tried', { messages: [question, createAnswer('Done')], markdownDraft: 'Dear Ann' });
  await openChat('/chat?conversationId=tried');
  // Typing has to wait until this version is there, or the words would be written into a draft
  // that is about to be replaced.
  await expect.element(page.getByRole('button', { name: /^Version 2/ })).toBeVisible();
  await page.getByRole('complementary').getByText('Dear Ann').click();
  await userEvent.keyboard('{End}{Enter}Mine');
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.poll(() => posted).toMatchObject([{ message: 'Shorter', agentIds: ['write'] }]);
  const { markdownContent } = JSON.parse(posted[0]?.agentPayload ?? '');
  expect(markdownContent).toBe('Dear Ann\n\nMine');
});

it.each([
  ['before the first draft', {}],
  ['with a draft', { markdownDraft: 'Dear Ann', writeAgentPayload: '{"voice_id":"theirs"}' }],
])('a tone that its owner has deleted stays that of the chat, %s', async (when, state) => {
  const tone = { voiceId: 'theirs', voiceDisplayName: 'Cheery', customVoiceSamples: ['Hey!'] };
  const question = createQuestion('Cheery');
  Object.assign(question.messageType.value ?? {}, { agentPayload: JSON.stringify(tone) });
  // Conversations outlast a test, so each case has its own id. It contains blanks, which is why
  // the address below encodes it.
  const id = `theirs ${when}`;
  change(id, { messages: [question, createAnswer('Tell me more')], ...state });
  await openChat(`/chat?conversationId=${encodeURIComponent(id)}`);
  await field().fill('A letter');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toMatchObject([{ message: 'A letter', agentIds: ['write'] }]);
  // Name and samples of the voice stand in the payload of the earlier question and nowhere else:
  // the second case has just the id in `writeAgentPayload`, the first has no such payload. The new
  // request still needs all three.
  expect(JSON.parse(posted[0]?.agentPayload ?? '')).toMatchObject(tone);
});

it('a draft that lies over the chat takes the keyboard, and gives it back', async () => {
  const { innerWidth, innerHeight } = window;
  // The size of the window is put back for the tests that follow, also when this one fails.
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  // At this width the draft covers the chat instead of standing beside it. The checks of focus and
  // visibility below rest on that.
  await page.viewport(700, 700);
  const { id } = await openChat('/chat', { reset: true });
  await expect.element(field()).toHaveFocus();
  change(id(), { messages: [createAnswer('Here it is')], markdownDraft: 'Dear Ann' });
  const draft = page.getByRole('complementary');
  await expect.element(draft).toHaveFocus();
  await expect.element(field()).not.toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(field()).toHaveFocus();
  // Typed without a click, so it reaches the field only if Escape has really given the keyboard
  // back.
  await userEvent.keyboard('Shorter{Enter}');
  await expect.poll(() => posted).toMatchObject([{ message: 'Shorter', agentIds: ['write'] }]);
});

it.each([
  ['at the question', () => page.getByRole('button', { name: 'Attach sources' }).click()],
  [
    'at the field',
    async () => {
      await page.getByRole('button', { name: 'Add sources' }).click();
      await page.getByRole('menuitem', { name: 'Add sources' }).click();
    },
  ],
])('a template and sources, chosen %s, are all that a draft needs', async (_, choose) => {
  const launch = createChatLaunchRequest('draft_with_template', { templateId: 'faq_document' });
  const { id } = await openChat('/chat', launch);
  // The file is added to the sources of the chat directly; what the two ways differ in is the
  // button that opens the choice, where Done confirms it.
  sourcesOf(id()).add([notes]);
  await choose();
  await page.getByRole('button', { name: 'Done' }).click();
  const message = 'Use the template “FAQ document” to create a draft from this source';
  await expect.poll(() => posted).toMatchObject([{ message, agentIds: ['write'] }]);
  // The defaults keep the types happy when nothing was posted; the check above has made sure that
  // there is one request.
  const [{ attachments, searchParams, agentPayload = '' } = {}] = posted;
  expect(attachments).toMatchObject([{ title: 'notes.txt' }]);
  expect(searchParams?.searchTarget.case).toBe('noSearch');
  expect(JSON.parse(agentPayload)).toMatchObject({ templateId: 'faq_document' });
});

it('the template that was chosen before a crash is there again', async () => {
  // Has to be set before the page opens, since the page reads it for the new chat. It has the
  // template inside a string of JSON within JSON, just as the payload is sent.
  leftText = JSON.stringify({ agentPayload: '{"templateId":"faq_document"}' });
  await openChat('/chat', { reset: true });
  await expect.element(page.getByText('FAQ document')).toBeVisible();
  await field().fill('Our new prices');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toMatchObject([{ agentIds: ['write'] }]);
  expect(posted[0]?.agentPayload).toContain('faq_document');
  // With the request sent there is nothing left to restore. The next run must not find the
  // template again.
  await expect.poll(() => leftText).toBe('');
});

it('a question that was begun is found after a restart, also when its chat was left and visited again', async () => {
  const text = unsentTextAtom('begun');
  // The text is set in the store before the page opens, which stands for a chat that was left with
  // it. The page has to notice text that it didn't see being typed.
  getDefaultStore().set(text, 'Which chain');
  await openChat('/chat?conversationId=begun');
  await expect.poll(() => conversations.begunChats.has('begun')).toBe(true);
  // Emptying the field takes the chat out of the begun ones again, so a restart doesn't bring back
  // an empty question.
  getDefaultStore().set(text, '');
  await expect.poll(() => conversations.begunChats.has('begun')).toBe(false);
});

it('where the assistant may look is the same after a restart', async () => {
  // Other tests use the same variable, and here its being empty or not is what is checked.
  leftText = '';
  const choose = async (former: string, next: string) => {
    await page.getByRole('button', { name: former }).click();
    await page.getByRole('menu').getByText(next, { exact: true }).click();
  };
  const { router } = await openChat('/chat', { reset: true });
  await page.getByRole('button', { name: 'All content' }).click();
  // Closing the menu by key must give the keyboard back to the field, just as choosing from it
  // does further down.
  await userEvent.keyboard('{Escape}');
  await expect.element(field()).toHaveFocus();
  await choose('All content', 'Specific sources');
  await expect.element(field()).toHaveFocus();
  // The choice is kept some time after it was made. Going on before that would open the next chat
  // with nothing to restore.
  await expect.poll(() => leftText).not.toBe('');
  // Like the window of another run, this chat has only what was left.
  await router.navigate('/chat', { state: { reset: true } });
  await field().fill('What does it cost?');
  await expect.element(page.getByRole('button', { name: 'Specific sources' })).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted[0]?.searchParams?.searchTarget.case).toBe('noSearch');
  // Back at the choice that a new chat starts with, there is nothing worth keeping, so the text
  // that was left becomes empty again.
  await choose('Specific sources', 'All content');
  await expect.poll(() => leftText).toBe('');
});

it('Escape leads away from no temporary chat, which would be lost', async () => {
  const { id } = await openChat('/chat', { reset: true });
  // `skipPersistence` is what makes the chat a temporary one: it isn't in the history, and whoever
  // leaves it can't get back.
  getDefaultStore().set(messageOptionsAtom(id()), { skipPersistence: true });
  change(id(), { messages: [createQuestion('What is it?'), createAnswer('A secret')] });
  // Takes the focus from the field to a button of the answer, so that Escape starts from somewhere
  // else in the chat.
  await page.getByRole('button', { name: 'Thumbs up' }).click();
  const pressed = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
  document.activeElement?.dispatchEvent(pressed);
  // `dispatchEvent` returns after the listeners have run, so this can be checked at once. A
  // prevented default shows that the page has used the key itself and leaves nothing for whoever
  // would close the chat.
  expect(pressed.defaultPrevented).toBe(true);
  await expect.element(field()).toHaveFocus();
});

it.each([true, false])('a draft goes to the disk unless its chat is temporary: %s', async (is) => {
  const { id } = await openChat('/chat', { reset: true });
  getDefaultStore().set(messageOptionsAtom(id()), { skipPersistence: is });
  const question = createQuestion('Write to Oliver');
  // The question comes first and the draft with a second change, so the draft arrives in a chat
  // that is already open.
  change(id(), { messages: [question] });
  change(id(), { messages: [question, createAnswer('Here it is.')], markdownDraft: 'Dear Oliver' });
  await expect.element(page.getByText('Version 1')).toBeVisible();
  // The list gathers ids over the whole file, so the test looks for its own. With `is` true the id
  // must be missing, with false it must be there.
  expect(keptDrafts.includes(id())).toBe(!is);
});

it('without a template, the sources wait for what is to be written', async () => {
  const launch = createChatLaunchRequest('omnibox_draft_with_document', { chatSources: [notes] });
  await openChat('/chat', launch);
  await page.getByRole('button', { name: 'Start from scratch' }).click();
  await page.getByRole('button', { name: 'Attach sources' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  // The page says these things by itself: the choice, the attached file and a question back. None
  // of it has gone to the service, as the next check shows.
  const said = ['Start from scratch', 'notes.txt', expect.stringContaining('What would you like')];
  await expect.poll(articles).toEqual(said);
  expect(posted).toEqual([]);
  await field().fill('A letter');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toMatchObject([{ message: 'A letter', agentIds: ['write'] }]);
  // The user has attached what the draft is to be made from, so the assistant doesn't search
  // elsewhere, although the text came later than the sources.
  expect(posted[0]?.searchParams?.searchTarget.case).toBe('noSearch');
});

it('an app that the user writes of can be connected above the field', async () => {
  await openChat('/chat', { reset: true });
  // The name of the app in the text is enough. That Jira can be connected and isn't yet comes from
  // the connectors provided at the top.
  await field().fill('What is new in Jira?');
  await expect.element(page.getByRole('button', { name: 'Connect' })).toBeVisible();
});

it('a long chat opens at its end; earlier messages come with scrolling and nothing moves', async () => {
  const messages = Array.from({ length: 200 }, (_, index) => createAnswer(`Line ${index}`));
  change('long', { messages });
  await openChat('/chat?conversationId=long');
  await expect.element(page.getByText('Line 199')).toBeInViewport();
  // Of 200 answers fewer than 60 are in the page; the others are drawn when the user scrolls up to
  // them.
  expect(articles().length).toBeLessThan(60);
  // This element is kept to compare with later: other articles will come before it, and the
  // locator would then find one of those.
  const first = page.getByRole('article').first().element();
  const scroller = first.closest(`.${scrollerClass}`);
  if (!scroller) throw new Error('Nothing scrolls');
  scroller.scrollTop = 0;
  await expect.poll(() => articles()[0]).not.toContain(first.textContent);
  // What the user was reading is where it was.
  const topOf = (element: Element) => element.getBoundingClientRect().top;
  // At the top of the scroller the kept answer was the first thing to be read. With the earlier
  // ones now above it, it may be at most 80 pixels from that edge, or the text would have jumped
  // away under the reader's eyes.
  await expect.poll(() => Math.abs(topOf(first) - topOf(scroller))).toBeLessThan(80);
});

it('the chat about the day is known by the id that its first answer brings', async () => {
  const { id } = await openChat('/chat', createChatLaunchRequest('start_page_daily_summary', {}));
  await field().fill('What is next?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toHaveLength(1);
  // The context is taken from the page's own request and given back with the conversation, as the
  // chat about the day is recognised by it.
  const [{ clientContext } = {}] = posted;
  change(id(), { messages: [createQuestion('What is next?', 'pending')], clientContext });
  // While the question is pending there is no id of the service, and nothing may be remembered for
  // the day yet.
  expect(getDefaultStore().get(dailySummaryConversationIdAtom)).toBeUndefined();
  change(id(), { messages: [createAnswer('Lunch')], serverConversationId: 'day' });
  await expect.poll(() => getDefaultStore().get(dailySummaryConversationIdAtom)).toBe('day');
});

it('a search in the chat shows what it finds, also in a folded question', async () => {
  const lines = Array.from({ length: 60 }, (_, index) => `Line ${index}`);
  change('folded', { messages: [createQuestion(lines.join('\n')), createAnswer('Yes')] });
  await openChat('/chat?conversationId=folded');
  await expect.element(page.getByText(/^Line 0/)).toBeVisible();
  // The element is kept because its own height and scroll position are measured before and after
  // the search.
  const question = page.getByText(/^Line 0/).element();
  // Sixty lines are far higher than this, so the question is folded. After "Show more" the same
  // element is over 1000 pixels high.
  expect(question.clientHeight).toBeLessThan(200);
  await userEvent.keyboard('{Control>}f{/Control}Line 33');
  await expect.element(page.getByText('1/1')).toBeVisible();
  // Half of the folded text is above it.
  await expect.poll(() => question.scrollTop).toBeGreaterThan(400);
  await userEvent.keyboard('{Escape}');
  await expect.element(field()).toHaveFocus();
  await page.getByRole('button', { name: 'Show more' }).click();
  expect(question.clientHeight).toBeGreaterThan(1000);
  // What lies over the chat, such as a document, may have a search of its own.
  showModal(<Modal open>Document</Modal>);
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Control>}f{/Control}');
  hideModal();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Checked after the dialog has gone, because a search opened behind it would come to light now.
  await expect.element(page.getByPlaceholder('Search in chat')).not.toBeInTheDocument();
});

it('a search in the chat finds sentences that sources stand in, and the sources', async () => {
  const cited = [{ title: 'Tide table', index: '1' }];
  const answer = createAnswer('It grew by 9% [1], and fell.', 'success', cited);
  change('cited', { messages: [answer] });
  await openChat('/chat?conversationId=cited');
  // Typed as the sentence reads, without the "[1]" that stands in the middle of it. The search has
  // to bridge the place of the source.
  await userEvent.keyboard('{Control>}f{/Control}by 9%, and fell');
  await expect.element(page.getByText('1/1')).toBeVisible();
  await page.getByPlaceholder('Search in chat').fill('tide table');
  // It stands below the answer, too.
  await expect.element(page.getByText('2/2')).toBeVisible();
});

it('a search in a long chat counts what is drawn only after it has begun', async () => {
  const messages = Array.from({ length: 60 }, (_, index) => createAnswer(`Quay ${index}`));
  // The same id as in the test of the long chat above; its messages are replaced by these sixty.
  change('long', { messages });
  await openChat('/chat?conversationId=long');
  await userEvent.keyboard('{Control>}f{/Control}');
  await page.getByPlaceholder('Search in chat').fill('quay');
  // The search begins at the last hit, so the first number is 60 as well. The total has to include
  // answers that weren't in the page when the search opened.
  await expect.element(page.getByText('60/60')).toBeVisible();
});

it('a search in the chat stays where the user is while an answer grows', async () => {
  // Such letters have other lengths in lower case.
  const before = [createQuestion('İİİİ quay'), createAnswer('A quay and a quay')];
  // One hit in the question and two in the answer make three. Four letters "İ" before the first
  // become eight code units in lower case, so positions found in the lowered text don't fit the
  // original.
  change('growing', { messages: before });
  await openChat('/chat?conversationId=growing');
  await userEvent.keyboard('{Control>}f{/Control}quay');
  await expect.element(page.getByText('3/3')).toBeVisible();
  // The search stood at the last hit, so going on leads round to the first one.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('1/3')).toBeVisible();
  change('growing', { messages: [...before, createAnswer('The last quay', 'streaming')] });
  // The growing answer adds a hit at the end. The total changes from 3 to 4, and the user stays at
  // the first instead of being taken to the new one.
  await expect.element(page.getByText('1/4')).toBeVisible();
});

it.each([
  ['at rest', { serverConversationId: 'server-gone' }, {}],
  // What was held of it has gone before.
  ['in the middle of an answer', { serverConversationId: undefined }, { localIds: ['gone'] }],
])('a chat that is deleted elsewhere %s makes room for a new one', async (_, left, deleted) => {
  // Set anew in each case, since the case before has left the conversation changed and deleted.
  change('gone', { messages: [createAnswer('Old')], serverConversationId: 'server-gone' });
  const { id } = await openChat('/chat?serverConversationId=server-gone');
  await expect.poll(articles).toHaveLength(1);
  // In the second case the chat loses its id of the service here. The deletion below names it by
  // that id, so the page can recognise it by `localIds` alone.
  change('gone', { ...left, messages: [createAnswer('Older')] });
  await expect.poll(articles).toEqual([expect.stringContaining('Older')]);
  // The blank at the end belongs to the test: the word typed after the change has to join on to
  // "Half a sentence".
  getDefaultStore().set(unsentTextAtom('gone'), 'Half a ');
  conversations.deleted.next({ conversationIds: ['server-gone'], ...deleted });
  // The page has moved to a new chat, whose ids begin with "new-".
  await expect.poll(id).toMatch(/^new-/);
  await expect.poll(articles).toEqual([]);
  // Whoever was writing goes on. Between the two fields, a blank would scroll the page.
  await expect.poll(() => document.activeElement?.tagName).toBe('TEXTAREA');
  await userEvent.keyboard('sentence');
  const written = () => document.querySelector('textarea')?.value;
  await expect.poll(written).toBe('Half a sentence');
  // A new chat with unsent text is taken up again by the next one that asks for a new chat.
  // Emptied here, it doesn't turn up in other tests.
  getDefaultStore().set(unsentTextAtom(id()), '');
});

/**
 * Like `openChat`, but without waiting for the field, which isn't there when the chat can't be
 * shown.
 */
async function openUnreadable(address: string) {
  const router = createMemoryRouter([{ path: '/chat', Component: ConversationAssistantPage }], {
    initialEntries: [address],
  });
  await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <RouterProvider router={router} />
    </QueryClientProvider>,
  );
}

it('an answer of a search becomes a chat of the user’s with their first question there', async () => {
  const clientContext = { clientScenario: 'serp-answer' };
  // The chat exists from the search with a question and an answer. What makes it the user's own is
  // the follow-up, and its request has to carry the changed scenario.
  change('found', { clientContext, messages: [createQuestion('Tides?'), createAnswer('High')] });
  await openChat('/chat?conversationId=found');
  await field().fill('When?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted[0]?.clientContext?.clientScenario).toBe('serp-follow-up');
});

it('leads nobody back who has gone on while it opened', async () => {
  const router = createMemoryRouter([
    { path: '/', element: 'Home' },
    { path: '/chat', element: <ConversationAssistantPage /> },
  ]);
  await renderInTheme(<RouterProvider router={router} />);
  await router.navigate('/chat?sharingToken=slow', { state: { unsentText: 'Why?' } });
  // Waits until the page has asked for the shared chat. Leaving earlier would test nothing, as no
  // answer would be under way.
  await expect.poll(() => slowAnswer).toBeDefined();
  await router.navigate('/');
  await expect.element(page.getByText('Home')).toBeVisible();
  // The answer arrives when the user is at "/" already. If the page still acted on it, it would
  // lead them back to the chat.
  slowAnswer?.();
  // Whatever the page still does with the answer takes less than two chats that are opened after it.
  await openSharedChat('token');
  await openSharedChat('token');
  expect(router.state.location.pathname).toBe('/');
});

it('a link to a chat that is no longer shared says so', async () => {
  await openUnreadable('/chat?sharingToken=old');
  await expect.element(page.getByRole('heading', { name: 'Chat not found' })).toBeVisible();
});

it('a chat that can’t be read says so and tries again', async () => {
  // Nobody has provided this conversation yet, so reading it fails. It is added before the click,
  // and the same page must then find it.
  await openUnreadable('/chat?serverConversationId=late');
  const retry = page.getByRole('alert').getByRole('button', { name: 'Retry' });
  await expect.element(retry).toBeVisible();
  change('late', { messages: [createAnswer('Here')], serverConversationId: 'late' });
  await retry.click();
  await expect.poll(articles).toHaveLength(1);
});

it('the chat that new users find is written before their eyes, unless they stop that', async () => {
  // 6000 times six characters, less the last blank, are 35999. That is long enough for the writing
  // to be still going on when the test looks and when it presses Stop.
  const text = 'Much. '.repeat(6000).trim();
  const clientContext = { clientScenario: 'seeded_onboarding', clientScenarioId: 'one' };
  change('seeded', {
    messages: [createQuestion('What can you do?'), createAnswer(text)],
    clientContext,
  });
  await openChat('/chat?conversationId=seeded');
  const length = () => articles()[1]?.length ?? 0;
  await expect.poll(length).toBeGreaterThan(0);
  expect(length()).toBeLessThan(text.length);
  await page.getByRole('button', { name: 'Stop turn' }).click();
  // Stopping the writing doesn't cut the answer off: the whole text is there at once.
  await expect.poll(length).toBe(text.length);
});

it('keeps what is written in a shared chat, also when that is no longer shared, and says why', async () => {
  const { router } = await openChat('/chat?sharingToken=token');
  await expect.poll(articles).toHaveLength(1);
  await field().fill('And now?');
  // Leaves the shared chat for a new one and comes back, so the text must have been kept for that
  // chat and not just in the field.
  await router.navigate('/chat', { state: { reset: true } });
  await expect.poll(articles).toHaveLength(0);
  await router.navigate('/chat?sharingToken=token');
  await expect.element(field()).toHaveValue('And now?');
  // The link ends while the chat is open. The page learns of it with the attempt to send, which is
  // why the words must survive a failure at that point.
  endedLinks.add('token');
  await field().click();
  await userEvent.keyboard('{Enter}');
  // A message of this kind stays over the page, and the next test would still find it.
  onTestFinished(() => hideSnackbar());
  await expect.poll(() => document.body.textContent).toContain('This chat is no longer shared');
  expect(document.querySelector('textarea')?.value).toBe('And now?');
  expect(posted).toEqual([]);
  // The next test opens the same link and needs it to work. The set is shared by the file.
  endedLinks.delete('token');
});

it('whoever answers in a shared chat goes on in a copy of their own', async () => {
  // A chat of the user's own is open first, so the shared one replaces another within the same
  // page.
  change('own', { messages: [createAnswer('Own')], serverConversationId: 'own' });
  const { router } = await openChat('/chat?serverConversationId=own');
  await expect.poll(articles).toHaveLength(1);
  await router.navigate('/chat?sharingToken=token');
  const note = page.getByRole('note').filter({ hasText: 'Oliver Ashworth' });
  await expect.element(note).toBeVisible();
  await field().fill('And now?');
  await userEvent.keyboard('{Enter}');
  // The request names the link it was opened with and the chat that is to be copied; the service
  // needs to know what the new question follows.
  await expect
    .poll(() => posted)
    .toMatchObject([{ sharingToken: 'token', forkServerConversationId: 'theirs' }]);

  const [{ conversationId } = { conversationId: '' }] = posted;
  const messages = [theirs, createQuestion('And now?'), createAnswer('Now')];
  // The copy arrives under the id of the request, with the shared answer in front and an id of its
  // own from the service.
  change(conversationId, { messages, serverConversationId: 'mine' });
  await expect.element(field()).toHaveAttribute('placeholder', 'Ask anything…');
  const divider = page.getByText('From here on, only you can see the chat').element();
  const order = page
    .getByRole('article')
    .elements()
    .map((it) => it.compareDocumentPosition(divider));
  // The numbers are those of `compareDocumentPosition`: 4 means that the divider comes after the
  // article, 2 that it comes before. So it stands between the shared answer and the user's first
  // question.
  expect(order).toEqual([4, 2, 2]);
  await field().fill('And then?');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => posted).toHaveLength(2);
  // The chat is the user's own by now. Sending the token again would ask for another copy.
  expect(posted[1]).not.toHaveProperty('sharingToken');
});

it('keeps what was written in a new chat that was left, and takes what is typed nowhere', async () => {
  const { router, id } = await openChat('/chat', { reset: true });
  await field().fill('Half a');
  const first = id();
  // With no element focused, the keys go to the page itself, which has to lead them into the field
  // with nothing lost, not even the blank at the start.
  (document.activeElement as HTMLElement).blur();
  await userEvent.keyboard(' thought');
  await expect.element(field()).toHaveValue('Half a thought');
  const startAnother = () => router.navigate('/chat', { state: { reset: true } });
  await startAnother();
  // Asking for a new chat gives the one with unsent words back, as long as it has no messages.
  await expect.poll(id).toBe(first);
  await expect.element(field()).toHaveValue('Half a thought');

  // Begun, it is in the history.
  change(first, { messages: [createQuestion('Half'), createAnswer('A half')] });
  await startAnother();
  await expect.poll(id).not.toBe(first);
  await expect.element(field()).toHaveValue('');
});

it('shows a picture of an answer large beside the chat, with the way to its source', async () => {
  const component = {
    '.tag': 'image_card' as const,
    image_url: 'https://previews.example/pier',
    title: 'The pier',
    search_result: { uuid: 'pier', url: 'https://example.com/pier' },
  };
  const shown = createAnswer('Here it is');
  // Narrows the type so that `flair` can be set. The answer is given a card with a picture, just
  // as the service would send it.
  if (shown.messageType.case === 'assistantMessage') {
    shown.messageType.value.flair = [
      {
        envelope_id: 'pier',
        payload_or_empty: { '.tag': 'payload', component: component as never },
      },
    ];
  }
  change('pictures', { messages: [shown] });
  // The events are compared as a complete list below, so those of earlier tests have to go.
  reported.length = 0;
  await openChat('/chat?conversationId=pictures');
  await page
    .getByRole('button', { name: /The pier|preview/ })
    .first()
    .click();
  const viewer = page.getByRole('complementary', { name: 'The pier' });
  await expect.element(viewer.getByRole('button', { name: 'Open file' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(viewer).not.toBeInTheDocument();
  // Filtered by the beginning of the name, because other events of the page are reported in
  // between and don't belong to the viewer.
  const events = () => reported.filter(({ object }) => object?.startsWith('vesk_miltimedia'));
  await expect.poll(() => events().map(({ action }) => action)).toEqual(['open', 'close']);
  expect(events()[0]?.properties).toMatchObject({ resultUuid: 'pier', conversationId: 'pictures' });
});

it('goes on with what was written and attached in the other window, also in a chat that is open', async () => {
  change('both', { messages: [createAnswer('Hello')] });
  const unsent = { unsentText: 'Half a question', unsentSources: [notes] };
  const { router } = await openChat('/chat?conversationId=both', unsent);
  await expect.element(field()).toHaveValue('Half a question');
  await expect.element(page.getByText('notes.txt')).toBeVisible();
  // What came with the address has been taken over and removed from the history entry. Otherwise
  // coming back would add the same words again.
  await expect.poll(() => router.state.location.state).toBeNull();

  const state = { unsentText: 'and more' };
  // The chat is open and its field isn't empty. The text that comes now is put on a new line below
  // instead of replacing what is there.
  await router.navigate('/chat?conversationId=both', { state });
  await expect.element(field()).toHaveValue('Half a question\nand more');
  // Handing the unsent work over also takes it away here: the field is empty afterwards, so the
  // same question isn't left in two windows.
  expect(takeUnsent('both')).toEqual({
    unsentText: 'Half a question\nand more',
    unsentSources: [notes],
  });
  await expect.element(field()).toHaveValue('');
});
