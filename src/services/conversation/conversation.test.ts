import { afterEach, expect, test, vi } from 'vitest';
import type { Conversation } from '#chat-model/conversation.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import {
  type ConversationsRun,
  createMessage,
  createSnapshot,
  createStorage,
  linesOf,
  signOut,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;

afterEach(() => run[Symbol.dispose]());

/** Every state that a window has seen. */
function follow(window: TestProcess, id: string) {
  const states: Conversation[] = [];
  let hasEnded = false;
  window
    .get('conversation')
    .observeConversation(id)
    .subscribe({
      next: (state) => states.push(state),
      complete: () => {
        hasEnded = true;
      },
      // The window is closed.
      error: () => {},
    });
  return {
    states,
    get lines() {
      return linesOf(states.at(-1));
    },
    get hasEnded() {
      return hasEnded;
    },
  };
}

const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });
const question = (index = -1) => {
  const asked = run.questions.at(index);
  if (!asked) throw new Error('Nothing has been asked');
  return asked;
};

test('two windows see a question and its answer grow; a restart shows both again', async () => {
  const storage = await createStorage();
  const writes = vi.spyOn(storage, 'set');
  run = await startConversations(storage);
  const { id } = await run.conversations.createNewConversation();
  const [one, other] = [run.openWindow(), run.openWindow()];
  const windows = [follow(one, id), follow(other, id)];
  await eventually(() => expect(windows.map(({ states }) => states.length)).toEqual([1, 1]));

  const page = run.openWindow();
  const posted = page.getp('conversation').postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  // A page that is reloaded stops nothing.
  page.stop();
  await expect(posted).rejects.toThrow('Lost the connection');
  for (const { lines } of windows) expect(lines).toEqual(['pending: Hi']);
  question().say('Hel', { title: 'Greeting' });
  await eventually(() => {
    for (const { lines } of windows) expect(lines).toEqual(['streaming: Hi', 'streaming: Hel']);
  });
  for (let length = 1; length < 40; length += 1) question().say('Hello'.repeat(length));
  question().say('Hello', { draft: { content: '# Draft', writeAgentPayload: '' } });
  question().end();
  await eventually(() => {
    for (const { lines } of windows) expect(lines).toEqual(['success: Hi', 'success: Hello']);
  });
  for (const { states } of windows) {
    expect(states.at(-1)).toMatchObject({ title: 'Greeting', markdownDraft: '# Draft' });
  }
  const stored = () => writes.mock.calls.filter(([key]) => key === 'conversations');
  const isWritten = () =>
    expect(JSON.stringify(stored().at(-1))).toContain('success","messageType');
  await eventually(isWritten);
  expect(stored().length).toBeLessThanOrEqual(4);

  run[Symbol.dispose]();
  run = await startConversations(storage);
  run.answers.contextEngineConversationsGetUserConversation = () => {
    throw new Error('offline');
  };
  const again = follow(run.openWindow(), id);
  await eventually(() => expect(again.lines).toEqual(['success: Hi', 'success: Hello']));
  expect(again.states[0]?.messages[0]?.timestamp).toBeInstanceOf(Date);
});

test('a stopped answer keeps its text, not its tools; the next question goes to the same chat', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Tidy up' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const { say, arguments: asked } = question();
  say('I will');
  const toolCalls = [{ id: 'call', name: 'delete_files', arguments: '{}', type: '' }];
  const answer = createMessage({
    id: 'answer',
    messageType: { case: 'assistantMessage', value: { text: 'I will now', toolCalls } },
  });
  question().send(createSnapshot({ serverConversationId: 'chat', messages: [answer] }));
  await eventually(async () => {
    expect(linesOf(await conversations.getConversation(id))).toContain('streaming: I will now');
  });
  expect(await conversations.cancelConversationRequest(id)).toBe(true);
  await posted;
  expect(question().isHeard).toBe(false);
  expect(asked[1]).toBe('');
  const { messages } = await conversations.getConversation(id);
  expect(messages).toMatchObject([
    { status: 'success', messageType: { value: { text: 'I will now', toolCalls: [] } } },
  ]);
  expect(await conversations.cancelConversationRequest(id)).toBe(false);

  const next = conversations.postUserMessage({ conversationId: id, message: 'Go on' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  expect(question().arguments[1]).toBe('chat');
  question().end();
  await next;
});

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
  if (hasBegun) question().say('Hel');
  question().fail(error);
  await posted;
  const conversation = await run.conversations.getConversation(id);
  const answer = hasBegun ? ['success: Hel'] : [];
  expect(linesOf(conversation)).toEqual(['success: Hi', ...answer, `error: ${text}`]);
  // It can be asked again as it was, without the error in its history.
  if (!hasBegun) expect(conversation.messages[0]?.messageType.value).toMatchObject(agent);
  const next = run.conversations.postUserMessage({ conversationId: id, message: 'Again' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  expect(question().arguments[2]).toHaveLength(1 + answer.length);
  question().end();
  await next;
});

test('a chat that is deleted during its answer doesn’t come back', async () => {
  run = await startConversations();
  const window = run.openWindow();
  const { id } = await run.conversations.createNewConversation();
  const followed = follow(window, id);
  const events: unknown[] = [];
  const { conversationsDeletingObservable, conversationsDeletedObservable } =
    window.get('conversation');
  for (const told of [conversationsDeletingObservable(), conversationsDeletedObservable()]) {
    told.subscribe({ next: (event) => events.push(event), error: () => {} });
  }
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  question().say('Hel', { serverConversationId: 'chat' });
  await eventually(() => expect(followed.lines).toHaveLength(2));
  run.answers.contextEngineConversationsDeleteUserConversations = () => {
    throw new Error('refused');
  };
  await expect(run.conversations.deleteConversations(['chat'])).rejects.toThrow('refused');
  await posted;
  expect(followed.hasEnded).toBe(true);
  const conversationIds = ['chat'];
  expect(events).toEqual([{ conversationIds }, { conversationIds, localIds: [id] }]);
  expect(run.calls.at(-1)?.[1]).toEqual({ conversation_ids: ['chat'] });
  expect(await run.storage.get('conversations')).toMatchObject({ rows: {} });
});

test('the 21st chat puts the first one away, not one that is answering or temporary', async () => {
  run = await startConversations();
  const { conversations } = run;
  const window = run.openWindow();
  const create = async () => (await conversations.createNewConversation()).id;
  const [first, temporary, answering] = [await create(), await create(), await create()];
  await conversations.appendManualMessages([{ conversationId: first, message: 'Note' }]);
  const secret = { conversationId: temporary, message: 'Hush', skipPersistence: true };
  const posted = conversations.postUserMessage(secret);
  await eventually(() => expect(run.questions).toHaveLength(1));
  question().say('Yes');
  question().end();
  await posted;
  const answered = conversations.postUserMessage({ conversationId: answering, message: 'Long' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  const all = [first, temporary, answering].map((id) => follow(window, id));
  await eventually(() => expect(all.map(({ lines }) => lines.length)).toEqual([1, 2, 1]));

  for (let count = 0; count < 18; count += 1) await create();
  await eventually(() => expect(all.map(({ hasEnded }) => hasEnded)).toEqual([true, false, false]));
  question().say('Answer');
  question().end();
  await answered;
  expect(all[2]?.lines).toEqual(['success: Long', 'success: Answer']);
  expect(linesOf(await conversations.getConversation(first))).toEqual(['success: Note']);
  expect(JSON.stringify(await run.storage.get('conversations'))).not.toContain('Hush');
  const asked = run.calls.filter(([name]) => name.endsWith('GetUserConversation'));
  expect(asked).toEqual([[expect.anything(), { conversation_id: expect.any(String) }]]);
});

test('an answer to a secret question goes out once and is kept nowhere', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  await conversations.setDiagnosticsEnabled(true);
  const questions = [{ id: 'pin', isSecret: true }, { id: 'name' }];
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
  question().send(createSnapshot({ messages: [card] }));
  question().end();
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
  expect(question().arguments.at(-1)).toEqual(flairAction);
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
  expect(JSON.stringify(pending)).toContain('Ada');
  question().send(createSnapshot({ messages: [card, echo] }));
  question().end();
  await second;
  const third = conversations.postUserMessage({ conversationId: id, message: 'Thanks' });
  await eventually(() => expect(run.questions).toHaveLength(3));
  const kept = [
    pending,
    await conversations.getConversation(id),
    await conversations.getDiagnosticsLogs(),
    await run.storage.get('conversations'),
    question().arguments,
  ];
  expect(kept.map(toText).filter((text) => text.includes('1234'))).toEqual([]);
  question().end();
  await third;
});

const toText = (value: unknown) =>
  JSON.stringify(value, (_, field) => (typeof field === 'bigint' ? String(field) : field));

test('messages are added by hand, once; a copy goes on in a conversation of its own', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const note = { conversationId: id, message: 'Note' };
  const reply = { conversationId: id, message: 'Reply', messageType: 'assistantMessage' as const };
  const lines = async (of = id) => linesOf(await conversations.getConversation(of));
  await conversations.appendManualMessages([note, reply]);
  await conversations.appendManualMessages([note, reply]);
  await conversations.appendManualMessages([]);
  await eventually(async () => expect(await lines()).toEqual(['success: Note', 'success: Reply']));
  await conversations.appendManualMessages([{ ...reply, message: 'Better' }], true);
  await eventually(async () => expect(await lines()).toEqual(['success: Note', 'success: Better']));
  const copy = await conversations.cloneConversation(id);
  expect(copy.messages).toEqual([]);
  await eventually(async () => expect(await lines(copy.id)).toHaveLength(2));
  await conversations.clearConversation(id);
  await eventually(async () => expect(await lines()).toEqual([]));
  expect(await lines(copy.id)).toHaveLength(2);
});

test('a chat is opened and renamed by the cloud’s id; a refused name goes back in every window', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const stored = { id: 'chat', title: 'Old', updated_ts: new Date().toISOString() };
  answers.contextEngineConversationsListUserConversations = () => ({ conversations: [stored] });
  answers.contextEngineConversationsGetUserConversation = () => ({ conversation: stored });
  const [one, other] = await Promise.all(
    [1, 2].map(() => conversations.getConversationByServerId('chat')),
  );
  expect(one?.id).toBe(other?.id);
  const followed = follow(run.openWindow(), one?.id ?? '');
  await eventually(() => expect(followed.states.at(-1)?.title).toBe('Old'));
  answers.contextEngineConversationsUpdateUserConversation = () => {
    throw new Error('refused');
  };
  const renamed = conversations.updateConversationMetadata('chat', { title: 'New' });
  await expect(renamed).rejects.toThrow('refused');
  expect(followed.states.map(({ title }) => title).slice(-2)).toEqual(['New', 'Old']);
  answers.contextEngineConversationsUpdateUserConversation = () => ({ conversation: stored });
  await conversations.updateConversationMetadata('chat', { stackId: 'stack' });
  expect(await conversations.getConversationMetadata('chat')).toMatchObject({ title: 'Old' });
});

test('a shared chat that is copied keeps what was read, in front of the copy’s messages', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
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
  expect(question().arguments[1]).toBe('shared');
  const echo = createMessage({
    id: 'echo',
    messageType: { case: 'userMessage', value: { text: 'And now?' } },
  });
  const all = ['success: Shared question', 'success: Shared answer'];
  question().send(createSnapshot({ messages: [echo] }));
  await eventually(async () =>
    expect(linesOf(await conversations.getConversation(id))).toEqual([
      ...all,
      'streaming: And now?',
    ]),
  );
  question().end();
  await posted;
  expect(linesOf(await conversations.getConversation(id))).toEqual([...all, 'success: And now?']);
});

test('whoever signs in next finds nothing of the former user', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const followed = follow(run.openWindow(), id);
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Mine' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  question().say('Yours');
  await eventually(() => expect(followed.lines).toHaveLength(2));
  signOut();
  await posted;
  await eventually(() => expect(followed.hasEnded).toBe(true));
  expect(question().isHeard).toBe(false);
  await eventually(async () => {
    expect(Object.keys((await run.storage.getAll()) ?? {})).toEqual([]);
  });
  expect(linesOf(await conversations.getConversation(id))).toEqual([]);
});

test('a name that the user gives during an answer stays', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const entry = { id: 'chat', title: 'Old' };
  answers.contextEngineConversationsListUserConversations = () => ({ conversations: [entry] });
  answers.contextEngineConversationsUpdateUserConversation = () => ({ conversation: entry });
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  const named = { serverConversationId: 'chat', title: 'Old' };
  question().say('Hel', named);
  await eventually(async () => expect((await conversations.getConversation(id)).title).toBe('Old'));
  await conversations.updateConversationMetadata('chat', { title: 'New' });
  question().say('Hello', named);
  question().end();
  await posted;
  expect(await conversations.getConversation(id)).toMatchObject({ title: 'New' });
});

test('a window that still shows a chat from long ago can read it, and ask when that fails', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  question().say('Hello', { serverConversationId: 'first' });
  question().end();
  await posted;
  // A late save would put it after the others again.
  const stored = async () => JSON.stringify(await run.storage.getAll());
  await eventually(async () => expect(await stored()).toContain('Hello'));
  // Neither held nor stored after these.
  for (let count = 0; count < 30; count += 1) {
    const { id: other } = await conversations.createNewConversation();
    await conversations.appendFullMessages(other, [
      { id: '', status: 'success', timestamp: new Date(), messageType: { case: undefined } },
    ]);
  }
  answers.contextEngineConversationsGetUserConversation = () => {
    throw new Error('offline');
  };
  await expect(conversations.getConversation(id)).rejects.toThrow('offline');
  const again = conversations.postUserMessage({ conversationId: id, message: 'Still there?' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  expect(question().arguments[1]).toBe('first');
  question().say('Yes');
  question().end();
  await again;
  expect(linesOf(await conversations.getConversation(id)).at(-1)).toBe('success: Yes');
});
