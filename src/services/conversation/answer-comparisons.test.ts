/*
 * Checks chats in which two models answer the same question side by side, against a local cloud
 * that the tests start once and share. The second answer lives in a conversation of its own, a
 * copy of the chat, until one of the two is chosen or the user goes on. Most tests read the lines
 * of both conversations, each made of a state and a text such as 'success: Hello'. Some then open
 * the chat with a fresh database, to see that the cloud has kept the same.
 */
import { join } from 'node:path';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { linesOf } from './testing/start-conversations.ts';
import { startWithCloud } from './testing/start-with-cloud.ts';

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

/** The small model writes less. */
const message = 'Write a report of 80 words about the harbor';
const answerPath = '/web-grpc/2/context_engine.Conversations/GetConversationResponse';

/** The service with a new chat in it, in which something is to be compared. */
async function startComparing(database: string) {
  // The rest of the run is passed on with its disposal, so a test can end it with using or by
  // hand.
  const { conversations, window, ...run } = await startWithCloud(cloud, database);
  const { id } = await conversations.createNewConversation();
  // Takes the present state of the comparison and lets go of the stream; null means that nothing
  // is compared.
  const getComparison = () => firstValueFrom(window.get('conversation').observeComparison(id));
  return {
    ...run,
    conversations,
    window,
    id,
    getComparison,
    async getSecondId() {
      // A comparison is a pair: first the chat itself, then the copy. Throwing while there is none
      // lets a test wait for it by trying again.
      const comparison = await getComparison();
      if (!comparison) throw new Error('Nothing is compared');
      return comparison[1].conversationId;
    },
    getLines: async (of = id) => linesOf(await conversations.getConversation(of)),
  };
}

/** As somebody finds the chat who has nothing of it on their machine. */
async function readElsewhere(database: string, clientId: string): Promise<string[]> {
  // The other database has never seen the chat, so what is read here must come from the cloud.
  using run = await startWithCloud(cloud, database);
  const list = await run.conversations.getConversationList();
  const found = list.filter(({ clientConversationId }) => clientConversationId === clientId);
  const [{ serverConversationId = '' } = {}, ...others] = found;
  // The chat must be listed once. A copy left in the cloud under the same client id would show up
  // here.
  expect(others).toEqual([]);
  return linesOf(await run.conversations.getConversationByServerId(serverConversationId));
}

test('the chosen answer takes the place of the other one, here and in the cloud', async () => {
  await using folder = await temporaryFolder();
  const chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id } = chat;
  await conversations.postUserMessage({ conversationId: id, message: 'Hello' });
  const question = { conversationId: id, message, model: 'tide-large' };
  // The chat itself is answered by the large model and the copy by the small one.
  await conversations.postComparedMessage(question, { model: 'tide-small' });
  const secondId = await chat.getSecondId();
  const second = (await chat.getLines(secondId)).at(-1) ?? '';
  const first = (await chat.getLines()).at(-1) ?? '';
  expect(second).toMatch(/^success: \S/);
  // The lengths tell the two models apart, so that the check below can't pass with the wrong
  // answer in place.
  expect(first.length).toBeGreaterThan(second.length);

  await conversations.chooseComparedAnswer(id, secondId);
  expect(await chat.getComparison()).toBeNull();
  const lines = await chat.getLines();
  // The first two lines are 'Hello' and its answer. After them come the question, once, and the
  // chosen answer.
  expect(lines.slice(2)).toEqual([`success: ${message}`, second]);
  // The first run ends before the second begins, so it can't help the other one to the answers.
  chat[Symbol.dispose]();
  expect(await readElsewhere(join(folder.path, 'other'), id)).toEqual(lines);
});

test('both know what was said before', async () => {
  await using folder = await temporaryFolder();
  using chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id } = chat;
  // The later question says only 'it': neither model can name the sum without the earlier turn,
  // which the copy must therefore have as well.
  await conversations.postUserMessage({ conversationId: id, message: 'Who owns the budget?' });
  const question = { conversationId: id, message: 'How much is it?', model: 'tide-large' };
  await conversations.postComparedMessage(question, { model: 'tide-small' });
  expect((await chat.getLines()).at(-1)).toContain('€6.4 million');
  expect((await chat.getLines(await chat.getSecondId())).at(-1)).toContain('€6.4 million');
});

test('a failure leaves the other answer alone, which stays when the user just goes on', async () => {
  // Keeps short the time that passes between tries before an answer counts as failed.
  Object.assign(buildSettings, { answerRetryDelayMs: 10 });
  await using folder = await temporaryFolder();
  const chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id } = chat;
  // The refusal meets only requests about the given model, so the other answer comes through
  // undisturbed.
  const refuseModel = (about: string) =>
    cloud.control.setFault(answerPath, { kind: 'refuse', status: 503, tag: 'unavailable', about });
  await refuseModel('tide-large');
  const question = { conversationId: id, message, model: 'tide-large' };
  await conversations.postComparedMessage(question, { model: 'tide-small' });
  const secondId = await chat.getSecondId();
  const failure = 'error: Unable to get response, please try again';
  // The question itself counts as sent; only the answer has failed.
  expect(await chat.getLines()).toEqual([`success: ${message}`, failure]);
  const answered = [`success: ${message}`, expect.stringMatching(/^success: \S/)];
  expect(await chat.getLines(secondId)).toEqual(answered);

  // Retrying the copy while its model is refused replaces a good answer by the failure. The next
  // retry, with the faults lifted, brings an answer back.
  await refuseModel('tide-small');
  await conversations.retryComparedAnswer(id, secondId);
  expect(await chat.getLines(secondId)).toEqual([`success: ${message}`, failure]);
  await cloud.control.clearFaults();
  await conversations.retryComparedAnswer(id, secondId);
  expect(await chat.getLines(secondId)).toEqual(answered);

  // Nothing has been chosen, and the chat's own answer is the failed one. Going on takes over the
  // good answer from the copy.
  await conversations.postUserMessage({ conversationId: id, message: 'Thank you' });
  const lines = await chat.getLines();
  expect(lines.slice(0, 3)).toEqual([...answered, 'success: Thank you']);
  // Question, kept answer, 'Thank you' and its answer: the failure has left no line behind.
  expect(lines).toHaveLength(4);
  chat[Symbol.dispose]();
  expect(await readElsewhere(join(folder.path, 'other'), id)).toEqual(lines);
});

test('who prefers the quick answer needn’t wait for the other one', async () => {
  await using folder = await temporaryFolder();
  const chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id } = chat;
  const long = 'Write a report of 1500 words about the harbor';
  const question = { conversationId: id, message: long, model: 'tide-large' };
  // Not awaited, since the large model is still writing its 1500 words when the choice is made.
  const posted = conversations.postComparedMessage(question, { model: 'tide-small' });
  const secondId = await vi.waitFor(chat.getSecondId, 20_000);
  await vi.waitFor(async () => {
    expect((await chat.getLines(secondId)).at(-1)).toMatch(/^success/);
  }, 20_000);
  // Makes sure that the choice below really comes in the middle of the first answer.
  expect((await chat.getLines()).at(-1)).toMatch(/^streaming/);
  const second = await chat.getLines(secondId);
  await conversations.chooseComparedAnswer(id, secondId);
  await posted;
  // Looked at after the posting has ended, so that a late piece of the long answer would show if
  // it overwrote the chosen one.
  expect(await chat.getLines()).toEqual(second);
  chat[Symbol.dispose]();
  expect(await readElsewhere(join(folder.path, 'other'), id)).toEqual(second);
});

test('of two questions at once only the copy of the last one stays', async () => {
  await using folder = await temporaryFolder();
  using chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id, window } = chat;
  // Collects the ids of conversations that windows are told to drop.
  const discarded: string[] = [];
  window
    .get('conversation')
    .conversationsDeletingObservable()
    .subscribe({ next: (event) => discarded.push(...event.conversationIds), error: () => {} });
  const ask = () =>
    conversations.postComparedMessage({ conversationId: id, message }, { model: 'tide-small' });
  // Both questions want a copy of the same chat. One of the two copies has to go, and the
  // comparison must point to the one that is left.
  await Promise.all([ask(), ask()]);
  await vi.waitFor(() => expect(discarded).toHaveLength(1), 20_000);
  expect(discarded).not.toContain(await chat.getSecondId());
});

test('stopping stops both answers; of a temporary chat the cloud keeps neither', async () => {
  await using folder = await temporaryFolder();
  using chat = await startComparing(join(folder.path, 'database'));
  const { conversations, id } = chat;
  const posted = conversations.postComparedMessage(
    {
      conversationId: id,
      message: 'Write a report of 5000 words about the harbor',
      skipPersistence: true,
    },
    { model: 'tide-small' },
  );
  // The second line is the answer. It must have some text already: one that is pending or still
  // empty doesn't count as being written.
  const isWriting = async (of: string) => /^streaming: \S/.test((await chat.getLines(of))[1] ?? '');
  const secondId = await vi.waitFor(chat.getSecondId, 20_000);
  await vi.waitFor(async () => {
    expect([await isWriting(id), await isWriting(secondId)]).toEqual([true, true]);
  }, 20_000);
  // The id of the chat is enough to stop the answer in the copy as well.
  expect(await conversations.cancelConversationRequest(id)).toBe(true);
  await posted;
  const second = await chat.getLines(secondId);
  // Whatever had been written by then counts as finished, in the chat and in the copy.
  expect([...(await chat.getLines()), ...second].join()).not.toMatch(/pending|streaming|error/);

  await conversations.chooseComparedAnswer(id, secondId);
  expect(await chat.getLines()).toEqual(second);
  // Choosing still works in a temporary chat, but must not bring the chat into the cloud's list.
  const list = await conversations.refreshConversationList();
  expect(list.map(({ clientConversationId }) => clientConversationId)).not.toContain(id);
});
