/*
 * Runs the conversation service with windows, storage and a scripted cloud. A test posts a
 * message, waits until it turns up in run.questions, plays the answer with say, send, fail and
 * end, and then checks what windows, storage or later questions contain. A restart is a run that
 * is disposed and followed by another one on the same storage. The current run is shared through
 * one variable, so a test that starts a second run has to dispose the first itself.
 */
import { create } from '@bufbuild/protobuf';
import { afterEach, expect, test, vi } from 'vitest';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { expandJsonAssistantMessages } from '#chat-model/expand-json-messages.ts';
import {
  AssistantMessageProto_Format,
  type ConversationMessageProto,
  ProgressUpdateSchema,
} from '#schemas/conversation.ts';
import {
  type ConversationsRun,
  createMessage,
  createSnapshot,
  createStorage,
  flags,
  follow,
  linesOf,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;

afterEach(() => {
  // Ends the run that the variable holds now. The flags are shared between tests and would
  // otherwise stay on for the next one.
  run[Symbol.dispose]();
  flags.clear();
});

/**
 * Checks again every 5 ms for up to 20 seconds. Most effects reach windows and storage only some
 * time after the call that caused them.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

test('two windows see a question and its answer grow; a restart shows both again', async () => {
  const storage = await createStorage();
  // Lets the test count the writes later on; the storage itself goes on working.
  const writes = vi.spyOn(storage, 'set');
  run = await startConversations(storage);
  const { id } = await run.conversations.createNewConversation();
  const [one, other] = [run.openWindow(), run.openWindow()];
  const windows = [follow(one, id), follow(other, id)];
  // Both windows must have their first state before anything is posted, or they could miss the
  // steps that are compared below.
  await eventually(() => expect(windows.map(({ states }) => states.length)).toEqual([1, 1]));

  // A third window asks, so that closing it leaves the two that follow untouched.
  const page = run.openWindow();
  const posted = page.getp('conversation').postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const { timeZone: timezone } = Intl.DateTimeFormat().resolvedOptions();
  expect(run.question().arguments[10]).toMatchObject({ timezone });
  // A page that is reloaded stops nothing.
  page.stop();
  // Only the call of the closed window fails. The turn belongs to the service and goes on, as the
  // answer below shows.
  await expect(posted).rejects.toThrow('Lost the connection');
  for (const { lines } of windows) expect(lines).toEqual(['pending: Hi']);
  // The first words turn the question from pending to streaming, together with the answer.
  run.question().say('Hel', { title: 'Greeting' });
  await eventually(() => {
    for (const { lines } of windows) expect(lines).toEqual(['streaming: Hi', 'streaming: Hel']);
  });
  // Should the machine go off now, only this tells that more was to come.
  const openAnswers = async () => Object.keys((await storage.get('openAnswers')) ?? {});
  await eventually(async () => expect(await openAnswers()).toHaveLength(1));
  // Each call gives the whole text so far, not an addition: after 39 repetitions the last call
  // sets it back to a single 'Hello', which is what both windows must end with.
  for (let length = 1; length < 40; length += 1) run.question().say('Hello'.repeat(length));
  run.question().say('Hello', { draft: { content: '# Draft', writeAgentPayload: '' } });
  run.question().end();
  await eventually(() => {
    for (const { lines } of windows) expect(lines).toEqual(['success: Hi', 'success: Hello']);
  });
  for (const { states } of windows) {
    expect(states.at(-1)).toMatchObject({ title: 'Greeting', markdownDraft: '# Draft' });
  }
  const stored = () => writes.mock.calls.filter(([key]) => key === 'conversations');
  // Looks at the last write only and waits until it holds a message that has succeeded, so the
  // count below includes the final state.
  const isWritten = () =>
    expect(JSON.stringify(stored().at(-1))).toContain('success","messageType');
  await eventually(isWritten);
  // Some forty pieces of answer came in, but whole conversations are costly to write, so the steps
  // in between have to be merged into a few writes.
  expect(stored().length).toBeLessThanOrEqual(4);
  // An entry left behind would make a finished answer look interrupted after the next start.
  await eventually(async () => expect(await openAnswers()).toHaveLength(0));

  run[Symbol.dispose]();
  run = await startConversations(storage);
  // With the cloud failing, the lines below can come only from the storage.
  run.answers.contextEngineConversationsGetUserConversation = () => {
    throw new Error('offline');
  };
  const again = follow(run.openWindow(), id);
  await eventually(() => expect(again.lines).toEqual(['success: Hi', 'success: Hello']));
  // The database keeps times as text, so they have to be turned back into dates on loading.
  expect(again.states[0]?.messages[0]?.timestamp).toBeInstanceOf(Date);
});

test('two windows that ask in one chat at the same moment both get an answer', async () => {
  run = await startConversations();
  const { id: conversationId } = await run.conversations.createNewConversation();
  const ask = (message: string) =>
    run.openWindow().getp('conversation').postUserMessage({ conversationId, message });
  // Neither call is awaited, so the second finds a turn that has no answer yet. It then waits for
  // that one instead of cancelling it.
  const posted = [ask('One?'), ask('Two?')];
  const shown = follow(run.openWindow(), conversationId);
  // Which window comes first isn't fixed, hence the sorting. The waiting question is shown too,
  // though it hasn't gone out.
  await eventually(() =>
    expect(shown.lines.toSorted()).toEqual(['pending: One?', 'pending: Two?']),
  );
  // The second question reaches the cloud only when the first answer has ended, so the count has
  // to go from 1 to 2 within the loop.
  for (const count of [1, 2]) {
    await eventually(() => expect(run.questions).toHaveLength(count));
    run.question().say('Yes');
    run.question().end();
  }
  await Promise.all(posted);
  const lines = linesOf(await run.conversations.getConversation(conversationId));
  expect(lines.toSorted()).toEqual([
    'success: One?',
    'success: Two?',
    'success: Yes',
    'success: Yes',
  ]);
});

test('a question that waits for the answer to another one outlasts this process', async () => {
  const storage = await createStorage();
  run = await startConversations(storage);
  const { id: conversationId } = await run.conversations.createNewConversation();
  for (const message of ['One?', 'Two?']) {
    const window = run.openWindow().getp('conversation');
    // The calls fail when the run is disposed under them. Without the catch these would be
    // unhandled rejections.
    void window.postUserMessage({ conversationId, message }).catch(() => {});
  }
  const stored = async () => JSON.stringify(await storage.get('conversations'));
  // Accepts either order, but both questions must be stored while neither has an answer.
  await eventually(async () => expect(await stored()).toMatch(/One\?.*Two\?|Two\?.*One\?/));
  run[Symbol.dispose]();
  run = await startConversations(storage);
  const lines = linesOf(await run.conversations.getConversation(conversationId));
  // Both questions come back as sent, with a single error for the missing answers. Sorting puts
  // the error first.
  expect(lines.toSorted()).toEqual([
    expect.stringMatching(/^error: /),
    'success: One?',
    'success: Two?',
  ]);
});

test('a new chat is in the history before its first answer has ended', async () => {
  run = await startConversations();
  // Gives a title for whichever chat is asked for. The pieces of the answer below carry none.
  run.answers.contextEngineConversationsGetUserConversation = ({
    conversation_id: id,
  }: {
    conversation_id: string;
  }) => ({ conversation: { id, title: 'Greeting' } });
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().say('Hel');
  const titles = async () =>
    (await run.conversations.getConversationList()).map(({ title }) => title);
  // The stream is still open at this point; end comes only afterwards.
  await eventually(async () => expect(await titles()).toEqual(['Greeting']));
  run.question().end();
  await posted;
});

test('a chat that begins while the cloud is away is in the history, also after a restart', async () => {
  const storage = await createStorage();
  run = await startConversations(storage);
  const away = () => {
    throw new Error('offline');
  };
  run.answers.contextEngineConversationsListUserConversations = away;
  const titles = (lists: ConversationMetadata[][]) => lists.at(-1)?.map(({ title }) => title);
  const watch = () => {
    const lists: ConversationMetadata[][] = [];
    const history = run.openWindow().get('conversation').observeConversationList();
    // The stream of a window can fail when the run is disposed. The empty handler keeps that from
    // surfacing as an uncaught error.
    history.subscribe({ next: (list) => lists.push(list), error: () => {} });
    return lists;
  };
  const before = watch();
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Who knows?' });
  // Nothing has named the chat yet, so its question serves as the title.
  await eventually(() => expect(titles(before)).toEqual(['Who knows?']));
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().fail({ errorCategory: 'transient' });
  await posted;
  const stored = async () => JSON.stringify(await storage.get('conversations'));
  // The restart must not come before the failed answer is stored, or the two messages expected
  // later would not both be there.
  await eventually(async () => expect(await stored()).toContain('please try again'));

  run[Symbol.dispose]();
  run = await startConversations(storage);
  // The new run has answers of its own, so the failure has to be set up again.
  run.answers.contextEngineConversationsListUserConversations = away;
  const after = watch();
  await eventually(() => expect(titles(after)).toEqual(['Who knows?']));
  // The cloud has given no id, so the history names the chat by its local one. The search has to
  // recognise that id and not create another conversation for it.
  const found = await run.conversations.getConversationByServerId(id);
  expect(found.id).toBe(id);
  expect(linesOf(found)).toHaveLength(2);
  await run.conversations.deleteConversations([id]);
  await eventually(() => expect(titles(after)).toEqual([]));
});

// Each case builds the messages of the last snapshot from the question as the cloud repeats it.
// The second leaves the question out and has only a message with another id; the third has an
// answer of one blank, which counts as empty.
test.each([
  ['without an answer', (question: ConversationMessageProto) => [question]],
  ['without the question', () => [createMessage({ id: 'old' })]],
  [
    'with an empty answer',
    (question: ConversationMessageProto) => [
      question,
      createMessage({ id: 'new', messageType: { case: 'assistantMessage', value: { text: ' ' } } }),
    ],
  ],
])('a stream that ends %s is a failure', async (_, messagesOf) => {
  run = await startConversations();
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const asked = { case: 'userMessage' as const, value: { text: 'Hi' } };
  const messages = messagesOf(createMessage({ id: 'asked', messageType: asked }));
  run.question().send(createSnapshot({ messages }));
  run.question().end();
  await posted;
  // The user's question stays and counts as sent; what is missing becomes an error after it.
  expect(linesOf(await run.conversations.getConversation(id))).toEqual([
    'success: Hi',
    expect.stringMatching(/^error: /),
  ]);
});

test('an answer that is only in JSON is one', async () => {
  run = await startConversations();
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const question = createMessage({
    id: 'asked',
    messageType: { case: 'userMessage', value: { text: 'Hi' } },
  });
  const format = AssistantMessageProto_Format.JSON;
  const value = { text: '{"content":{"title":"Slides"}}', format };
  const answer = createMessage({ id: 'new', messageType: { case: 'assistantMessage', value } });
  const messages = expandJsonAssistantMessages([question, answer]);
  run.question().send(createSnapshot({ messages }));
  run.question().end();
  await posted;
  // The content sits in jsonContent. Such an answer must not be taken for an empty one and turned
  // into an error.
  const last = (await run.conversations.getConversation(id)).messages.at(-1);
  expect(last).toMatchObject({
    status: 'success',
    jsonContent: { content: { title: 'Slides' } },
  });
});

test('a stopped answer keeps its text, not its tools; the next question goes to the same chat', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Tidy up' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  // Keeps the arguments of the first question at hand, as run.question() gives the latest one once
  // another has gone out.
  const { say, arguments: asked } = run.question();
  say('I will');
  // The tool call arrives with the answer but is still open when the user stops it. Kept, it would
  // stand in the history as a call without a result.
  const toolCalls = [{ id: 'call', name: 'delete_files', arguments: '{}', type: '' }];
  const answer = createMessage({
    id: 'answer',
    messageType: { case: 'assistantMessage', value: { text: 'I will now', toolCalls } },
  });
  // Tells the chat's id in the cloud, which the next question needs. The snapshot has only the
  // answer in it, so one message is left at the end.
  run.question().send(createSnapshot({ serverConversationId: 'chat', messages: [answer] }));
  await eventually(async () => {
    expect(linesOf(await conversations.getConversation(id))).toContain('streaming: I will now');
  });
  expect(await conversations.cancelConversationRequest(id)).toBe(true);
  await posted;
  // Stopping also has to end the listening to the cloud, not just the display.
  expect(run.question().isHeard).toBe(false);
  // A new chat has no id in the cloud yet, so the first question went out with an empty one.
  expect(asked[1]).toBe('');
  const { messages } = await conversations.getConversation(id);
  expect(messages).toMatchObject([
    { status: 'success', messageType: { value: { text: 'I will now', toolCalls: [] } } },
  ]);
  // The turn has ended and is no longer listed, so there is nothing left to cancel.
  expect(await conversations.cancelConversationRequest(id)).toBe(false);

  flags.set('vesk_2026_04_07_conversations_get_response_exclude_history', 'ON');
  const next = conversations.postUserMessage({ conversationId: id, message: 'Go on' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  expect(run.question().arguments[1]).toBe('chat');
  // The cloud may not have stored the stopped answer yet, and would leave it out.
  const isHistoryLeftToCloud = () => run.question().arguments[25];
  // The flag is on, yet after a stopped answer this machine still sends the history itself.
  expect(isHistoryLeftToCloud()).toBe(false);
  run.question().say('Done');
  run.question().end();
  await next;
  const last = conversations.postUserMessage({ conversationId: id, message: 'Thanks' });
  await eventually(() => expect(run.questions).toHaveLength(3));
  // The answer before this one ended normally, so now the history can be left to the cloud.
  expect(isHistoryLeftToCloud()).toBe(true);
  run.question().end();
  await last;
});

// Each row has the error, whether some text had come before it, and the message to show. The same
// transient error reads differently once an answer has begun.
test.each([
  [{ errorCategory: 'auth' }, false, 'Unable to get response, please refresh and try again'],
  [{ errorCategory: 'transient' }, false, 'Unable to get response, please try again'],
  [{ errorCategory: 'transient' }, true, 'Connection interrupted, please try again'],
] as const)('a failure %o after an answer (%s) says "%s"', async (error, hasBegun, text) => {
  run = await startConversations();
  const { id } = await run.conversations.createNewConversation();
  const agent = { agentIds: ['sales'], agentPayload: '{"deal":1}' };
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi', ...agent });
  await eventually(() => expect(run.questions).toHaveLength(1));
  if (hasBegun) run.question().say('Hel');
  run.question().fail(error);
  await posted;
  const conversation = await run.conversations.getConversation(id);
  // Text that came before the failure is kept as an answer of its own, in front of the error.
  const answer = hasBegun ? ['success: Hel'] : [];
  expect(linesOf(conversation)).toEqual(['success: Hi', ...answer, `error: ${text}`]);
  // The question can be asked again as it was, without the error in its history.
  if (!hasBegun) expect(conversation.messages[0]?.messageType.value).toMatchObject(agent);
  const next = run.conversations.postUserMessage({ conversationId: id, message: 'Again' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  // The history holds 'Hi', and 'Hel' if it came: 1 or 2 entries. With the error it would be 2 or
  // 3.
  expect(run.question().arguments[2]).toHaveLength(1 + answer.length);
  run.question().end();
  await next;
});

test('an answer to a secret question goes out once and is kept nowhere', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  // Puts the diagnostics log among the places that could keep the secret.
  await conversations.setDiagnosticsEnabled(true);
  // Only the first is secret. The second shows that ordinary answers are still kept.
  const questions = [{ id: 'pin', isSecret: true }, { id: 'name' }];
  // The card has to be in the conversation before the answer to it is posted, since it is what
  // marks 'pin' as secret. The envelope's id links the two.
  const card = createMessage({
    id: 'card',
    messageType: {
      case: 'assistantMessage',
      value: {
        flair: [
          {
            envelopeId: 'envelope',
            payloadOrEmpty: {
              case: 'payload',
              value: { component: { case: 'questionPrompt', value: { questions } } },
            },
          },
        ],
      },
    },
  });
  const first = conversations.postUserMessage({ conversationId: id, message: 'Sign in' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().send(createSnapshot({ messages: [card] }));
  run.question().end();
  await first;

  const param = (key: string, value: string) => ({
    key,
    value: { '.tag': 'string_value' as const, string_value: value },
  });
  const flairAction = {
    envelope_id: 'envelope',
    action_id: 'answer',
    params: [param('pin', '1234'), param('name', 'Ada')],
  };
  const second = conversations.postUserMessage({ conversationId: id, message: '', flairAction });
  await eventually(() => expect(run.questions).toHaveLength(2));
  // The cloud gets the full action, secret included; this is the one time it may leave.
  expect(run.question().arguments.at(-1)).toEqual(flairAction);
  // The cloud repeats the secret in its copy of the user's message, so messages that come in need
  // the same care as those that go out.
  const echo = createMessage({
    id: 'echo',
    messageType: {
      case: 'userMessage',
      value: {
        flairAction: {
          envelopeId: 'envelope',
          params: [{ key: 'pin', value: { case: 'stringValue', value: '1234' } }],
        },
      },
    },
  });
  const pending = await conversations.getConversation(id);
  // Without this check, dropping the whole action would pass as well.
  expect(JSON.stringify(pending)).toContain('Ada');
  run.question().send(createSnapshot({ messages: [card, echo] }));
  run.question().end();
  await second;
  const third = conversations.postUserMessage({ conversationId: id, message: 'Thanks' });
  await eventually(() => expect(run.questions).toHaveLength(3));
  // The states during and after the turn, the log, the stored copy, and the next question, which
  // carries the history with it.
  const kept = [
    pending,
    await conversations.getConversation(id),
    await conversations.getDiagnosticsLogs(),
    await run.storage.get('conversations'),
    run.question().arguments,
  ];
  // Leaves just the texts that contain the secret, so a failure shows where it was kept.
  expect(kept.map(toText).filter((text) => text.includes('1234'))).toEqual([]);
  run.question().end();
  await third;
});

const toText = (value: unknown) =>
  JSON.stringify(value, (_, field) => (typeof field === 'bigint' ? String(field) : field));

test('a shared chat that is copied keeps what was read, in front of the copy’s messages', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  // Puts the messages of the shared chat into the local conversation without asking the cloud.
  await conversations.appendManualMessages([
    { conversationId: id, message: 'Shared question' },
    { conversationId: id, message: 'Shared answer', messageType: 'assistantMessage' },
  ]);
  const request = {
    conversationId: id,
    message: 'And now?',
    preserveForkHistory: true,
    forkServerConversationId: 'shared',
    sharingToken: 'token',
  };
  const posted = conversations.postUserMessage(request);
  await eventually(() => expect(run.questions).toHaveLength(1));
  // The question goes to the shared chat's id, as the copy has none of its own yet.
  expect(run.question().arguments[1]).toBe('shared');
  const echo = createMessage({
    id: 'echo',
    messageType: { case: 'userMessage', value: { text: 'And now?' } },
  });
  const all = ['success: Shared question', 'success: Shared answer'];
  // The cloud's snapshot has only the new question. Taken as the whole conversation, it would wipe
  // out the two messages that were read before.
  run.question().send(createSnapshot({ messages: [echo] }));
  await eventually(async () =>
    expect(linesOf(await conversations.getConversation(id))).toEqual([
      ...all,
      'streaming: And now?',
    ]),
  );
  const answer = createMessage({
    id: 'answer',
    messageType: { case: 'assistantMessage', value: { text: 'Now' } },
  });
  run.question().send(createSnapshot({ messages: [echo, answer] }));
  run.question().end();
  await posted;
  const copied = ['success: And now?', 'success: Now'];
  // The two older messages appear once, in front, although two snapshots have been merged by now.
  expect(linesOf(await conversations.getConversation(id))).toEqual([...all, ...copied]);
});

test('a name that the user gives during an answer stays', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const entry = { id: 'chat', title: 'Old' };
  // The cloud goes on saying 'Old', even in its reply to the renaming, so 'New' can survive only
  // if the service prefers the user's title.
  answers.contextEngineConversationsListUserConversations = () => ({ conversations: [entry] });
  answers.contextEngineConversationsUpdateUserConversation = () => ({ conversation: entry });
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const named = { serverConversationId: 'chat', title: 'Old' };
  run.question().say('Hel', named);
  // The renaming goes by the cloud's id. The conversation must have learned that id from the
  // answer first, and the title shows that it has.
  await eventually(async () => expect((await conversations.getConversation(id)).title).toBe('Old'));
  await conversations.updateConversationMetadata('chat', { title: 'New' });
  // A late piece with the old title, after the renaming.
  run.question().say('Hello', named);
  run.question().end();
  await posted;
  expect(await conversations.getConversation(id)).toMatchObject({ title: 'New' });
});

test('who writes in a draft while the next questions still come keeps every word', async () => {
  run = await startConversations();
  const { conversations, answers, calls } = run;
  answers.contextEngineConversationsUpdateConversationDraft = () => ({});
  const { id } = await conversations.createNewConversation();
  const draftIs = (markdownDraft: string) =>
    eventually(async () =>
      expect(await conversations.getConversation(id)).toMatchObject({ markdownDraft }),
    );
  // Written before the chat has an id in the cloud, so this text is only on this machine when the
  // assistant's draft arrives.
  await conversations.updateConversationDraft(id, 'Not in the cloud yet');
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Write' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const draft = { content: 'Hello', writeAgentPayload: '{}' };
  const progressUpdates = [create(ProgressUpdateSchema, { step: 4 })];
  run.question().say('Here', { draft: { ...draft, content: 'Hel' } });
  await draftIs('Hel');
  // The assistant's draft has taken the place of the local text, so no unsent change may be left
  // over.
  expect(await conversations.getConversation(id)).toMatchObject({ isDirty: false });
  run.question().say('Here it is', { draft, progressUpdates });
  await draftIs('Hello');
  // The user adds a word to the finished draft while the answer is still open.
  await conversations.updateConversationDraft(id, 'Hello Ethan');
  // Brings the same draft, 'Hello', once more. Only the rest of the piece is new, so it must not
  // undo the user's ' Ethan'.
  run.question().say('Here it is', { draft, progressUpdates, spanId: 'last' });
  run.question().end();
  await posted;
  await draftIs('Hello Ethan');
  // The text is the user's now, but the payload that came with the assistant's draft still belongs
  // to it.
  expect(await conversations.getConversation(id)).toMatchObject({ writeAgentPayload: '{}' });
  // After the assistant's own copy.
  await eventually(() => expect(JSON.stringify(calls)).toContain('Hello Ethan'));
});
