import { afterEach, expect, test, vi } from 'vitest';
import {
  type ConversationsRun,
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
