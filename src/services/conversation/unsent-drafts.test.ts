/*
 * Plays the cloud with scripted answers and checks what becomes of drafts and questions that it
 * hasn't taken. Each test starts its own run, sets functions in `run.answers` and counts with
 * `sendUnsent` what is still left. Two of them then sign out, wait until the stored conversations
 * are gone, and only afterwards let `leftWork.giveBack` restore the work.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  type ConversationsRun,
  linesOf,
  signOut,
  startConversations,
} from './testing/start-conversations.ts';

/**
 * Assigned anew by each test, so that `afterEach` disposes of the run that has just ended.
 */
let run: ConversationsRun;
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000, interval: 5 });

afterEach(() => run[Symbol.dispose]());

test('a draft that the cloud hasn’t taken is told before the sign-out, and waits when nobody was asked', async () => {
  let draft = 'One.\n\nTwo.';
  run = await startConversations();
  const conversation = () => ({ id: 'chat', draft: { content: draft } });
  run.answers.contextEngineConversationsGetUserConversation = () => ({
    conversation: conversation(),
    messages: [],
  });
  const { id } = await run.conversations.getConversationByServerId('chat');
  await run.conversations.updateConversationDraft(id, 'One. Mine.\n\nTwo.');
  // No answer for updating drafts has been set yet, so the one draft stays unsent and is counted.
  expect(await run.conversations.sendUnsent()).toBe(1);

  signOut('auto--invalid_grant');
  await eventually(async () => expect(await run.storage.get('conversations')).toBeUndefined());
  // Meanwhile the cloud's second paragraph has changed, and the user's draft changed the first.
  // Both changes must survive the merge.
  draft = 'One.\n\nTwo. Theirs.';
  run.answers.contextEngineConversationsUpdateDraft = (argument: { draft_content: string }) => {
    draft = argument.draft_content;
    return { conversation: conversation() };
  };
  await run.leftWork.giveBack('maya');
  await eventually(() => expect(draft).toBe('One. Mine.\n\nTwo. Theirs.'));
  expect(await run.conversations.sendUnsent()).toBe(0);
});

test('drafts of more chats than are in use at once all get to the cloud', async () => {
  run = await startConversations();
  const drafts = new Map<string, string>();
  const conversation = (id: string) => ({ id, draft: { content: drafts.get(id) ?? 'Begun' } });
  run.answers.contextEngineConversationsGetUserConversation = (argument: {
    conversation_id: string;
  }) => ({ conversation: conversation(argument.conversation_id), messages: [] });
  for (let count = 0; count < 30; count += 1) {
    const { id } = await run.conversations.getConversationByServerId(`chat-${count}`);
    await run.conversations.updateConversationDraft(id, `Written in ${count}`);
  }
  run.answers.contextEngineConversationsUpdateDraft = (argument: {
    conversation_id: string;
    draft_content: string;
  }) => {
    drafts.set(argument.conversation_id, argument.draft_content);
    return { conversation: conversation(argument.conversation_id) };
  };
  expect(await run.conversations.sendUnsent()).toBe(0);
  // A count of 0 unsent could also mean that drafts were lost, so this checks that each of the 30
  // arrived.
  expect(drafts.size).toBe(30);
});

test('a question that the cloud hasn’t heard is there again when it has ended the sign-in', async () => {
  run = await startConversations();
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Still mine?' });
  // Until the question has reached the played cloud, there is none that could fail.
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().fail({});
  await posted;
  signOut('auto--invalid_grant');
  await eventually(async () => expect(await run.storage.get('conversations')).toBeUndefined());

  await run.leftWork.giveBack('maya');
  const { messages } = await run.conversations.getConversation(id);
  expect(linesOf({ messages, suggestedQueries: [] })[0]).toBe('success: Still mine?');
  // Restored messages need a real `Date` again, not the text or number that storing may leave of
  // it.
  expect(messages[0]?.timestamp).toBeInstanceOf(Date);
});
