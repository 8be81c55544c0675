/*
 * Takes conversations through posting, deleting, renaming, signing out and restarting, with the
 * test itself playing the cloud. A test mostly posts without awaiting, waits until the question
 * turns up in `run.questions`, says the answer and ends it, and only then awaits the post.
 * Handlers set on `run.answers` decide what other cloud calls return or throw, and `run.calls`
 * keeps what was asked. Handing the storage of one run to the next stands for a restart. All tests
 * share the variable `run`, so they must run one after another.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  type ConversationsRun,
  follow,
  linesOf,
  signOut,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;

// Reads `run` only when the hook fires, as each test assigns its own. Tests that restart dispose
// of their first run themselves.
afterEach(() => run[Symbol.dispose]());

/**
 * A check has failed as long as it throws or its promise rejects, so a bare `expect` will do. It
 * is tried again every 5 ms, for 20 seconds at most.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

test('a chat that is deleted during its answer doesn’t come back', async () => {
  run = await startConversations();
  const window = run.openWindow();
  const { id } = await run.conversations.createNewConversation();
  const followed = follow(window, id);
  const events: unknown[] = [];
  const { conversationsDeletingObservable, conversationsDeletedObservable } =
    window.get('conversation');
  // Both streams write into one list, so that the order of the two events can be checked too.
  for (const told of [conversationsDeletingObservable(), conversationsDeletedObservable()]) {
    told.subscribe({ next: (event) => events.push(event), error: () => {} });
  }
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  // From here on the chat also has the cloud's id, `chat`. The deletion below goes by that one,
  // while the window follows the local id.
  run.question().say('Hel', { serverConversationId: 'chat' });
  await eventually(() => expect(followed.lines).toHaveLength(2));
  // The cloud refuses, and the caller hears of it, but the chat must be gone here all the same.
  run.answers.contextEngineConversationsDeleteUserConversations = () => {
    throw new Error('refused');
  };
  await expect(run.conversations.deleteConversations(['chat'])).rejects.toThrow('refused');
  // Nobody has ended the answer: the deletion does. Waiting for the post first means that anything
  // it saves on its way out would show up in the rows below.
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
  // Created one after another, so `first` is the oldest and the other two come next in age.
  const [first, temporary, answering] = [await create(), await create(), await create()];
  await conversations.appendManualMessages([{ conversationId: first, message: 'Note' }]);
  const secret = { conversationId: temporary, message: 'Hush', skipPersistence: true };
  const posted = conversations.postUserMessage(secret);
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().say('Yes');
  run.question().end();
  await posted;
  const answered = conversations.postUserMessage({ conversationId: answering, message: 'Long' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  const all = [first, temporary, answering].map((id) => follow(window, id));
  // The note; the question with its whole answer; the question whose answer hasn't begun.
  await eventually(() => expect(all.map(({ lines }) => lines.length)).toEqual([1, 2, 1]));

  // 3 + 18 = 21 chats. By age alone the first would have to go, and the other two would be next.
  for (let count = 0; count < 18; count += 1) await create();
  await eventually(() => expect(all.map(({ hasEnded }) => hasEnded)).toEqual([true, false, false]));
  run.question().say('Answer');
  run.question().end();
  await answered;
  expect(all[2]?.lines).toEqual(['success: Long', 'success: Answer']);
  // No longer followed, but not lost: the note can still be read.
  expect(linesOf(await conversations.getConversation(first))).toEqual(['success: Note']);
  expect(JSON.stringify(await run.storage.get('conversations'))).not.toContain('Hush');
  const asked = run.calls.filter(([name]) => name.endsWith('GetUserConversation'));
  // One such call in the whole test, whatever id it asked for.
  expect(asked).toEqual([[expect.anything(), { conversation_id: expect.any(String) }]]);
});

test('messages are added by hand, once; a copy goes on in a conversation of its own', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const note = { conversationId: id, message: 'Note' };
  const reply = { conversationId: id, message: 'Reply', messageType: 'assistantMessage' as const };
  const lines = async (of = id) => linesOf(await conversations.getConversation(of));
  await conversations.appendManualMessages([note, reply]);
  // The same two messages again, and then an empty list: neither may add a line, so the check
  // below still finds two.
  await conversations.appendManualMessages([note, reply]);
  await conversations.appendManualMessages([]);
  await eventually(async () => expect(await lines()).toEqual(['success: Note', 'success: Reply']));
  // With `true` the new reply takes the place of the last one: Note, Reply becomes Note, Better.
  await conversations.appendManualMessages([{ ...reply, message: 'Better' }], true);
  await eventually(async () => expect(await lines()).toEqual(['success: Note', 'success: Better']));
  // The copy is returned before it has its messages. They are there when it is read a little
  // later, hence the polling.
  const copy = await conversations.cloneConversation(id);
  expect(copy.messages).toEqual([]);
  await eventually(async () => expect(await lines(copy.id)).toHaveLength(2));
  // Clearing the first conversation must leave the copy's two messages alone.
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
  // Asked for twice at the same time, the chat must still get a single local id, or two windows
  // would show two chats.
  const [one, other] = await Promise.all(
    [1, 2].map(() => conversations.getConversationByServerId('chat')),
  );
  expect(one?.id).toBe(other?.id);
  const followed = follow(run.openWindow(), one?.id ?? '');
  // The old name has to be seen before the renaming starts, as the check below looks at the last
  // two states.
  await eventually(() => expect(followed.states.at(-1)?.title).toBe('Old'));
  answers.contextEngineConversationsUpdateUserConversation = () => {
    throw new Error('refused');
  };
  const renamed = conversations.updateConversationMetadata('chat', { title: 'New' });
  await expect(renamed).rejects.toThrow('refused');
  // The window shows the new name without waiting for the cloud, and the old one again after the
  // refusal.
  expect(followed.states.map(({ title }) => title).slice(-2)).toEqual(['New', 'Old']);
  answers.contextEngineConversationsUpdateUserConversation = () => ({ conversation: stored });
  // A change without a title leaves the title as it was.
  await conversations.updateConversationMetadata('chat', { stackId: 'stack' });
  expect(await conversations.getConversationMetadata('chat')).toMatchObject({ title: 'Old' });
});

test('whoever signs in next finds nothing of the former user', async () => {
  run = await startConversations();
  const { conversations } = run;
  const { id } = await conversations.createNewConversation();
  const followed = follow(run.openWindow(), id);
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Mine' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().say('Yours');
  await eventually(() => expect(followed.lines).toHaveLength(2));
  signOut();
  // The answer was never ended, so this would hang if signing out didn't break it off.
  await posted;
  await eventually(() => expect(followed.hasEnded).toBe(true));
  expect(run.question().isHeard).toBe(false);
  // The storage is emptied some time after signing out. No data at all counts as empty too.
  await eventually(async () => {
    expect(Object.keys((await run.storage.getAll()) ?? {})).toEqual([]);
  });
  // The former user's id gives an empty conversation, not an error.
  expect(linesOf(await conversations.getConversation(id))).toEqual([]);
});

test('a window that still shows a chat from long ago can read it, and ask when that fails', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const { id } = await conversations.createNewConversation();
  const posted = conversations.postUserMessage({ conversationId: id, message: 'Hi' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().say('Hello', { serverConversationId: 'first' });
  run.question().end();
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
  // With the cloud out of reach, reading can only succeed from what is held or stored here. That
  // it rejects shows that the chat is in neither place.
  answers.contextEngineConversationsGetUserConversation = () => {
    throw new Error('offline');
  };
  await expect(conversations.getConversation(id)).rejects.toThrow('offline');
  const again = conversations.postUserMessage({ conversationId: id, message: 'Still there?' });
  await eventually(() => expect(run.questions).toHaveLength(2));
  // The cloud's id has outlived the messages, so the question goes on in the same chat there and
  // doesn't begin another.
  expect(run.question().arguments[1]).toBe('first');
  run.question().say('Yes');
  run.question().end();
  await again;
  expect(linesOf(await conversations.getConversation(id)).at(-1)).toBe('success: Yes');
});

test('what was written and not sent is there after a kill, also in a chat that no list has', async () => {
  run = await startConversations();
  const { storage } = run;
  const chat = { conversation: { id: 'chat' }, messages: [] };
  run.answers.contextEngineConversationsGetUserConversation = () => chat;
  const known = await run.conversations.getConversationByServerId('chat');
  const begun = await run.conversations.createNewConversation();
  await run.conversations.keepUnsentPrompt(known.id, 'To a known chat', false);
  await run.conversations.keepUnsentPrompt(begun.id, 'To a new chat', true);
  // Within the same run there is nothing to take: the chat is offered only after a restart.
  expect(await run.conversations.takeUnsentChat()).toBeUndefined();
  run[Symbol.dispose]();

  run = await startConversations(storage);
  const { conversations } = run;
  // The handlers belong to a run, so the new one needs its own.
  run.answers.contextEngineConversationsGetUserConversation = () => chat;
  // Offered once only, and it is the chat kept with `true`. The prompt itself stays readable
  // afterwards.
  expect(await conversations.takeUnsentChat()).toBe(begun.id);
  expect(await conversations.takeUnsentChat()).toBeUndefined();
  expect(await conversations.getUnsentPrompt(begun.id)).toBe('To a new chat');
  // The known chat is opened by the cloud's id again, and its prompt must be found under whatever
  // local id that gives.
  const again = await conversations.getConversationByServerId('chat');
  expect(await conversations.getUnsentPrompt(again.id)).toBe('To a known chat');
  await conversations.keepUnsentPrompt(again.id, '', false);
  expect(await conversations.getUnsentPrompt(again.id)).toBe('');
});

test('questions that the cloud hasn’t heard stay, however many chats follow', async () => {
  run = await startConversations();
  const { storage } = run;
  const ask = async (message: string) => {
    const { id } = await run.conversations.createNewConversation();
    // Counted before posting, so that the wait below is for this very question and not for an
    // earlier one.
    const count = run.questions.length;
    const posted = run.conversations.postUserMessage({ conversationId: id, message });
    await eventually(() => expect(run.questions).toHaveLength(count + 1));
    return { id, posted };
  };
  const { id, posted } = await ask('Lost?');
  // The post resolves although the question failed, so a failure doesn't reach the caller as a
  // rejection.
  run.question().fail({});
  await posted;
  for (let count = 0; count < 25; count += 1) {
    const next = await ask('And this?');
    run.question().say('Yes');
    run.question().end();
    await next.posted;
  }
  await eventually(async () => {
    // Looks through everything stored: of 26 questions just the lost one may still have a pending
    // id. Without a match the result is null, which fails the check and so is tried again.
    expect(JSON.stringify(await storage.getAll()).match(/"pending-/g)).toHaveLength(1);
  });
  run[Symbol.dispose]();

  run = await startConversations(storage);
  // Only the first line is compared, as a notice of the failure may follow the question.
  expect(linesOf(await run.conversations.getConversation(id))[0]).toBe('success: Lost?');
  expect(await run.conversations.sendUnsent()).toBe(1);
});
