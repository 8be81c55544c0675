/*
 * Drives a started conversation service against a faked cloud and checks how changes made there
 * arrive on this machine. The cloud has one chat, held in messages, title and isDeleted; the
 * answers installed before each test read these when they are called, so a test changes the cloud
 * by changing the variables. Reading the chat by its server id gives the local id that the other
 * calls need. Results that come through observers or storage are polled for with eventually.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import {
  type ConversationsRun,
  follow,
  linesOf,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;
/** What the cloud has said and kept of the only chat, which may be deleted. */
let messages: { id: string; message_type: { '.tag': string; text: string } }[];
/**
 * While true, fetching the chat fails with a 404 and the list of chats is empty.
 */
let isDeleted: boolean;
let title: string;

beforeEach(async () => {
  run = await startConversations();
  isDeleted = false;
  title = 'Harbor';
  messages = [...turn('one')];
  // A function, so that an answer carries the title of that moment and a new updated_ts; a fixed
  // object would hide a later rename.
  const conversation = () => ({ id: 'chat', title, updated_ts: new Date().toISOString() });
  run.answers.contextEngineConversationsGetUserConversation = () => {
    if (isDeleted) throw new ApiResponseError('get_user_conversation', 404, {});
    return { conversation: conversation(), messages };
  };
  run.answers.contextEngineConversationsListUserConversations = () => ({
    conversations: isDeleted ? [] : [conversation()],
  });
});
afterEach(() => run[Symbol.dispose]());

/**
 * Asks again every 5 ms for up to 20 seconds, because lists, events and saves may follow after the
 * awaited call has returned.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

/**
 * A question with its answer: turn('two') gives the user's "two?" and the assistant's "two!", with
 * ids equal to the texts.
 */
const turn = (question: string) => [
  { id: `${question}?`, message_type: { '.tag': 'user_message', text: `${question}?` } },
  { id: `${question}!`, message_type: { '.tag': 'assistant_message', text: `${question}!` } },
];

/**
 * The post is awaited last, because the test itself has to supply the answer that the post waits
 * for. The count taken beforehand tells the new question from earlier ones.
 */
async function askAndAnswer(conversationId: string, message: string) {
  const count = run.questions.length;
  const posted = run.conversations.postUserMessage({ conversationId, message });
  await eventually(() => expect(run.questions).toHaveLength(count + 1));
  const [, serverId, history] = run.question().arguments;
  run.question().say('Answer');
  run.question().end();
  await posted;
  return { serverId, historyLength: history?.length };
}

test('a question takes along what was asked on another device meanwhile', async () => {
  const { id } = await run.conversations.getConversationByServerId('chat');
  messages.push(...turn('two'));
  // Four is both turns, "one" and "two"; the new question isn't counted in its own history.
  expect(await askAndAnswer(id, 'three?')).toEqual({ serverId: 'chat', historyLength: 4 });
  expect(linesOf(await run.conversations.getConversation(id))).toEqual(
    ['one?', 'one!', 'two?', 'two!', 'three?', 'Answer'].map((text) => `success: ${text}`),
  );
});

test('what was said, renamed and deleted elsewhere shows here; going on brings a chat back once', async () => {
  const { id } = await run.conversations.getConversationByServerId('chat');
  const window = run.openWindow();
  const seen = follow(window, id);
  const events: unknown[] = [];
  const sink = { next: (event: unknown) => events.push(event), error: () => {} };
  window.get('conversation').conversationsDeletedObservable().subscribe(sink);
  let list: ConversationMetadata[] = [];
  window
    .get('conversation')
    .observeConversationList()
    .subscribe({
      next: (next) => {
        list = next;
      },
      error: () => {},
    });
  messages.push(...turn('two'));
  title = 'Harbor buoy';
  await run.conversations.followOtherDevices();
  await eventually(() => expect(seen.lines).toHaveLength(4));
  expect(seen.states.at(-1)?.title).toBe('Harbor buoy');
  expect(list.map((row) => row.title)).toEqual(['Harbor buoy']);

  isDeleted = true;
  // The cloud answers 404 by now, yet the four messages already held here go along as history.
  expect(await askAndAnswer(id, 'three?')).toEqual({ serverId: '', historyLength: 4 });
  await eventually(() => expect(list).toHaveLength(1));

  // Gives the chat an unsent prompt, so that the last check can show it going away together with
  // the chat.
  await run.conversations.keepUnsentPrompt(id, 'four?', false);
  // A look within 5 seconds of the last successful one is skipped, so the clock is put a minute
  // ahead. The sum is worked out once, and time stands still from here on.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000);
  await run.conversations.followOtherDevices();
  await eventually(() => expect(events).toMatchObject([{ localIds: [id] }]));
  expect(seen.hasEnded).toBe(true);
  await eventually(() => expect(list).toEqual([]));
  expect(await run.storage.get('unsentPrompts')).toEqual({});
});

test('a chat that was deleted elsewhere keeps its draft when the user goes on with it', async () => {
  const drafts: unknown[] = [];
  run.answers.contextEngineConversationsUpdateDraft = (argument) => {
    drafts.push(argument);
    return { conversation: { id: 'chat', title } };
  };
  const { id } = await run.conversations.getConversationByServerId('chat');
  await run.conversations.updateConversationDraft(id, 'Mine');
  // Waits until the first draft is sent. Otherwise the second upload counted below could be a late
  // first one.
  await eventually(async () =>
    expect(await run.conversations.getConversation(id)).toMatchObject({ isDirty: false }),
  );
  isDeleted = true;
  await askAndAnswer(id, 'two?');
  await eventually(() => expect(drafts).toHaveLength(2));
  expect(drafts[1]).toMatchObject({ draft_content: 'Mine' });
});

test('a chat of somebody else’s that was only read is none of the user’s after a restart', async () => {
  const { id } = await run.conversations.createNewConversation();
  const { messages: read } = await run.conversations.getConversationByServerId('chat');
  await run.conversations.replaceAllMessages(id, read);
  // Without this wait the restart could find nothing in the storage, and the last check would pass
  // without proving anything.
  await eventually(async () =>
    expect(JSON.stringify(await run.storage.get('conversations'))).toContain(id),
  );
  run[Symbol.dispose]();
  // The same storage under a new service is the restart; afterEach then disposes of this second
  // run.
  run = await startConversations(run.storage);
  let list: ConversationMetadata[] | undefined;
  run
    .openWindow()
    .get('conversation')
    .observeConversationList()
    .subscribe({
      next: (next) => {
        list = next;
      },
      error: () => {},
    });
  await eventually(() => expect(list).toBeDefined());
  expect(list?.map(({ clientConversationId }) => clientConversationId)).not.toContain(id);
});
