/*
 * Checks what a conversation shows while a page brings its answer, and after the page leaves or
 * the user stops it. The tests start a run, follow one conversation from a window as lines of
 * status and text, subscribe to bringAnswer and then write messages through the service, while a
 * stubbed reply plays the cloud's copy. Changes reach the window asynchronously, so the tests poll
 * for them before going on.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import {
  type ConversationsRun,
  follow,
  startConversations,
} from './testing/start-conversations.ts';

let run: ConversationsRun;

afterEach(() => run[Symbol.dispose]());

/**
 * Retries the check until it stops throwing, every 5 ms for at most 20 seconds.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

const question: ConversationMessage = {
  id: 'pending-1',
  status: 'pending',
  timestamp: new Date(),
  messageType: {
    case: 'userMessage',
    value: { text: 'Collect', rephrased: '', attachments: [], llmIgnore: false },
  },
};
/**
 * The id is fixed, so "Half of" and "Half of it" are one message that grows, and it equals the
 * answer's id in the cloud's copy.
 */
const answer = (text: string, status: ConversationMessage['status']): ConversationMessage => ({
  id: 'answer',
  status,
  timestamp: new Date(),
  messageType: {
    case: 'assistantMessage',
    value: { text, cited: [], context: [], isCached: false },
  },
});
/** What the cloud has of the run. */
const copy = (text: string) => () => ({
  conversation: { id: 'run', updated_ts: '2026-01-01T00:00:00Z' },
  messages: [
    { id: 'question', message_type: { '.tag': 'user_message', text: 'Collect' } },
    ...(text ? [{ id: 'answer', message_type: { '.tag': 'assistant_message', text } }] : []),
  ],
});

test('the answer of a page isn’t replaced by an older copy; when the page leaves, the cloud’s counts', async () => {
  run = await startConversations();
  const { conversations, answers, calls } = run;
  const window = run.openWindow();
  const { id } = await conversations.createNewConversation();
  const seen = follow(window, id);
  const bringer = window
    .get('conversation')
    .bringAnswer(id)
    .subscribe({ error: () => {} });
  const bring = (messages: ConversationMessage[]) =>
    conversations.replaceConversationMessages(id, messages, [], 'run');
  answers.contextEngineConversationsGetUserConversation = copy('Old');
  await bring([question, answer('Half of', 'streaming')]);
  // Both messages must have arrived before the refresh, or it would not meet a half-brought
  // answer.
  await eventually(() => expect(seen.lines).toHaveLength(2));
  await conversations.refreshConversation(id);
  await bring([question, answer('Half of it', 'streaming')]);
  await eventually(() => expect(seen.lines.at(-1)).toBe('streaming: Half of it'));
  // The refresh came between two writes of the page, yet no request for the cloud's copy went out.
  expect(calls.filter(([name]) => name.endsWith('GetUserConversation'))).toEqual([]);

  // Set before unsubscribing, because leaving is what makes the conversation take the cloud's
  // copy.
  answers.contextEngineConversationsGetUserConversation = copy('Half of it, and the rest');
  bringer.unsubscribe();
  await eventually(() =>
    expect(seen.lines).toEqual(['success: Collect', 'success: Half of it, and the rest']),
  );
});

// "Half" is a shorter start of the "Half of it" that the page has brought, so taking the cloud's
// copy would lose words.
test.each(['', 'Half'])(
  'what was heard of a stopped answer stays where the cloud’s copy has only “%s”',
  async (stored) => {
    run = await startConversations();
    const { conversations, answers, calls } = run;
    const window = run.openWindow();
    const { id } = await conversations.createNewConversation();
    const seen = follow(window, id);
    window
      .get('conversation')
      .bringAnswer(id)
      .subscribe({ error: () => {} });
    answers.contextEngineConversationsGetUserConversation = copy(stored);
    // Has the id that the question has in the cloud's copy, and has already succeeded, so the two
    // sides differ in the answer.
    const asked: ConversationMessage = { ...question, id: 'question', status: 'success' };
    await conversations.replaceConversationMessages(
      id,
      [asked, answer('Half of it', 'streaming')],
      [],
      'run',
    );
    await eventually(() => expect(seen.lines).toHaveLength(2));
    await conversations.cancelConversationRequest(id);
    // The page says how it has ended while the copy is on its way.
    await conversations.replaceAllMessages(id, [asked, answer('Half of it', 'success')], {
      serverConversationId: 'run',
      suggestedQueries: [],
    });
    // Without this wait, the expectations below could pass before the cloud's copy was even asked
    // for.
    await eventually(() =>
      expect(calls.filter(([name]) => name.endsWith('GetUserConversation'))).not.toEqual([]),
    );
    await conversations.refreshConversation(id);
    await eventually(() => expect(seen.lines.at(-1)).toBe('success: Half of it'));
    // Still the question and one answer: stopping has added neither a second answer nor an error.
    expect(seen.lines).toHaveLength(2);
  },
);

test('a stopped answer ends for its page, and one that nobody carries on says so', async () => {
  run = await startConversations();
  const { conversations, answers } = run;
  const window = run.openWindow();
  const { id } = await conversations.createNewConversation();
  const seen = follow(window, id);
  const stopped = vi.fn();
  window
    .get('conversation')
    .bringAnswer(id)
    .subscribe({ complete: stopped, error: () => {} });
  // With the cloud failing, nothing can complete the pending question, so it has to end as an
  // interrupted one.
  answers.contextEngineConversationsGetUserConversation = () => {
    throw new Error('offline');
  };
  await conversations.replaceConversationMessages(id, [question], [], 'run');
  await eventually(() => expect(seen.lines).toEqual(['pending: Collect']));
  expect(await conversations.cancelConversationRequest(id)).toBe(true);
  await eventually(() => expect(stopped).toHaveBeenCalled());
  await eventually(() =>
    expect(seen.lines).toEqual([
      'success: Collect',
      'error: Connection interrupted, please try again',
    ]),
  );
  // The first stop has ended the turn, so there is nothing left to cancel.
  expect(await conversations.cancelConversationRequest(id)).toBe(false);
});
