import { afterEach, expect, test, vi } from 'vitest';
import type { Conversation } from '#chat-model/conversation.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import {
  type ConversationsRun,
  createStorage,
  linesOf,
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

const eventually = (check: () => void) => vi.waitFor(check, { timeout: 20_000, interval: 5 });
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
