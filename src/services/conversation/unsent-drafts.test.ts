import { afterEach, expect, test, vi } from 'vitest';
import {
  type ConversationsRun,
  linesOf,
  signOut,
  startConversations,
} from './testing/start-conversations.ts';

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
  expect(await run.conversations.sendUnsent()).toBe(1);

  signOut('auto--invalid_grant');
  await eventually(async () => expect(await run.storage.get('conversations')).toBeUndefined());
  draft = 'One.\n\nTwo. Theirs.';
  run.answers.contextEngineConversationsUpdateDraft = (argument: { draft_content: string }) => {
    draft = argument.draft_content;
    return { conversation: conversation() };
  };
  await run.leftWork.giveBack('maya');
  await eventually(() => expect(draft).toBe('One. Mine.\n\nTwo. Theirs.'));
  expect(await run.conversations.sendUnsent()).toBe(0);
});

test('a question that the cloud hasn’t heard is there again when it has ended the sign-in', async () => {
  run = await startConversations();
  const { id } = await run.conversations.createNewConversation();
  const posted = run.conversations.postUserMessage({ conversationId: id, message: 'Still mine?' });
  await eventually(() => expect(run.questions).toHaveLength(1));
  run.question().fail({});
  await posted;
  signOut('auto--invalid_grant');
  await eventually(async () => expect(await run.storage.get('conversations')).toBeUndefined());

  await run.leftWork.giveBack('maya');
  const { messages } = await run.conversations.getConversation(id);
  expect(linesOf({ messages, suggestedQueries: [] })[0]).toBe('success: Still mine?');
  expect(messages[0]?.timestamp).toBeInstanceOf(Date);
});
