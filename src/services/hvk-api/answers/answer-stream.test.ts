/*
 * Tests the way from the cloud's response stream to the snapshots and error records that a reader
 * gets. ask() plays a scripted cloud: each attempt is a generator that yields responses and may
 * throw, and the next one is used when the stream asks again. It then sorts what arrived into
 * snapshots and errors and counts the attempts. The tests cover repeating, breaking off, silence,
 * skipped snapshots and the reading of message texts.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { Code, ConnectError } from '@connectrpc/connect';
import { firstValueFrom, tap, toArray } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import {
  AssistantMessageProto_Format,
  type ConversationStreamResponse,
  ConversationStreamResponseSchema,
} from '#schemas/conversation.ts';
import { deliverAnswers, openAnswerStream } from './answer-stream.ts';
import type { ConversationSnapshot, ConversationStreamError } from './conversation-snapshot.ts';

/**
 * buildSettings is one shared object that the tests change in place. This copy is taken before any
 * change, and afterEach writes it back, so that short limits don't leak into the next test.
 */
const usualSettings = { ...buildSettings };
beforeEach(() => void Object.assign(buildSettings, { answerRetryDelayMs: 1 }));
afterEach(() => void Object.assign(buildSettings, usualSettings));

type Response = MessageInitShape<typeof ConversationStreamResponseSchema>;
type Attempt = (signal: AbortSignal) => AsyncIterable<Response>;

/** What has come for the question that is being asked. */
let received: unknown[] = [];

/** Asks a cloud that behaves like this, one attempt after the other. */
async function ask(...attempts: Attempt[]) {
  let attemptCount = 0;
  const stream = openAnswerStream('test stream', async (signal) => {
    // Counted before the check, so an attempt beyond the script shows up in attemptCount too.
    const attempt = attempts[attemptCount];
    attemptCount += 1;
    // A plain Error and no ConnectError: the test for failures without a code relies on this.
    if (!attempt) throw new Error('Asked once too often');
    return toMessages(attempt(signal));
  });
  const answers = deliverAnswers(stream, { logLine: 'test error', errorText: 'Failed. ' });
  // Filled while ask() is still running, so that a scripted attempt can wait for something its own
  // silence has caused.
  received = [];
  // toArray() emits when the stream completes. Failures must therefore arrive as records: an error
  // of the stream itself would reject here and fail the test.
  const all = await firstValueFrom(
    answers.pipe(
      tap((one) => received.push(one)),
      toArray(),
    ),
  );
  const snapshots = all.filter((answer): answer is ConversationSnapshot => !('error' in answer));
  const errors = all.filter((answer): answer is ConversationStreamError => 'error' in answer);
  return { snapshots, errors, attemptCount };
}

async function* toMessages(
  responses: AsyncIterable<Response>,
): AsyncIterable<ConversationStreamResponse> {
  for await (const response of responses) yield create(ConversationStreamResponseSchema, response);
}

const answer = (...titles: string[]): Attempt =>
  async function* () {
    for (const title of titles) yield { title };
  };

/**
 * With titles, the failure comes after the answer has begun; without any, before it.
 */
const fail = (code: Code, ...titles: string[]): Attempt =>
  async function* (signal) {
    yield* answer(...titles)(signal);
    throw new ConnectError('no', code);
  };

// The first attempt fails before anything has arrived, so it is repeated without a trace of the
// failure in the result.
test('a cloud that is busy is asked once more', async () => {
  const { snapshots, errors, attemptCount } = await ask(fail(Code.Unavailable), answer('Plans'));
  expect(snapshots).toMatchObject([{ title: 'Plans' }]);
  expect(errors).toEqual([]);
  expect(attemptCount).toBe(2);
});

test.each<[name: string, attempts: Attempt[], error: Partial<ConversationStreamError>]>([
  [
    'one that stays busy',
    [fail(Code.Unavailable), fail(Code.Unavailable)],
    { errorCategory: 'transient', grpcCode: 14, grpcCodeName: 'Unavailable', emissionCount: 0 },
  ],
  ['one that refuses', [fail(Code.PermissionDenied)], { errorCategory: 'auth', emissionCount: 0 }],
  [
    'one that breaks off',
    [fail(Code.Unavailable, 'Plans')],
    { error: 'Failed. ConnectError: [unavailable] no', emissionCount: 1 },
  ],
])('%s ends the answer with an error record', async (_, attempts, error) => {
  const { errors, attemptCount } = await ask(...attempts);
  expect(errors).toEqual([expect.objectContaining(error)]);
  // Shows when no repeat happens: a refusal and an answer that had already begun end after one
  // attempt, while a busy cloud gets two.
  expect(attemptCount).toBe(attempts.length);
});

test('a failure that is not of the cloud has no code', async () => {
  // Without any scripted attempt, the very first request throws the plain Error from ask().
  const { errors, attemptCount } = await ask();
  expect(errors).toEqual([
    {
      error: 'Failed. Error: Asked once too often',
      timestamp: expect.any(String),
      emissionCount: 0,
    },
  ]);
  expect(attemptCount).toBe(1);
});

test('a silent cloud is told to the user, who may wait, and is not asked a second time', async () => {
  // The notice comes after 20 ms of silence. The attempt stays silent until that notice is in
  // `received` and then answers, so the order doesn't depend on the speed of the machine.
  Object.assign(buildSettings, { answerSilenceNoticeMs: 20 });
  const { snapshots } = await ask(async function* () {
    await vi.waitFor(() => expect(received).toHaveLength(1), { timeout: 20_000 });
    yield { title: 'Plans' };
  });
  expect(snapshots[0]).toMatchObject({ isSilent: true, messages: [] });
  expect(snapshots.at(-1)?.title).toBe('Plans');
  // The notice must not stick to the real answer that follows it.
  expect(snapshots.at(-1)).not.toHaveProperty('isSilent');

  // Now the silence outlasts the limit of 50 ms. The attempt never goes on by itself, so the
  // stream has to end it: with DeadlineExceeded, an aborted signal, and without using the second
  // attempt that stands ready. The notice after 20 ms still applies and is not counted in
  // emissionCount.
  Object.assign(buildSettings, { answerPauseLimitMs: 50 });
  let signal: AbortSignal | undefined;
  const dead = await ask(async function* (given) {
    signal = given;
    await new Promise(() => {});
    yield {};
  }, answer('Plans'));
  expect(dead.errors).toMatchObject([{ grpcCodeName: 'DeadlineExceeded', emissionCount: 0 }]);
  expect(dead.attemptCount).toBe(1);
  expect(signal?.aborted).toBe(true);
});

test('of many snapshots the newest arrives, also when the answer breaks off', async () => {
  // The number of snapshots is left unchecked, since those in between may be skipped. The first
  // and the last must arrive, the last even when an error follows at once.
  const titles = Array.from({ length: 50 }, (_, index) => `${index}`);
  const whole = await ask(answer(...titles));
  expect(whole.snapshots[0]).toMatchObject({ title: '0' });
  expect(whole.snapshots.at(-1)).toMatchObject({ title: '49' });
  const broken = await ask(fail(Code.Unavailable, ...titles));
  expect(broken.snapshots.at(-1)).toMatchObject({ title: '49' });
  // Counts all 50 responses that came from the cloud, however many snapshots were passed on.
  expect(broken.errors).toMatchObject([{ emissionCount: 50 }]);
});

test('a snapshot leaves out what the response has not', async () => {
  const { snapshots } = await ask(async function* () {
    yield {
      conversationId: 'c',
      requestId: 'r',
      suggestedQueries: [{ text: 'And then?', agent: 3 }, { text: '' }],
      progressUpdates: [{ step: 4, terminal: true }],
    };
  });
  const [snapshot] = snapshots;
  // toMatchObject compares arrays by length as well, so this also shows that the suggested query
  // without text is dropped. The request's id is repeated in the query that remains.
  expect(snapshot).toMatchObject({
    serverConversationId: 'c',
    assistRequestId: 'r',
    suggestedQueries: [{ text: 'And then?', agentIds: ['conversations'], assistRequestId: 'r' }],
    progressUpdates: [{ step: 4, terminal: true }],
    unprocessedResponse: { conversationId: 'c' },
  });
  // Fields that the response didn't set must be absent as keys, not present as undefined.
  expect(Object.keys(snapshot ?? {})).not.toEqual(
    expect.arrayContaining([expect.stringMatching(/title|draft|braintrustProjectName/)]),
  );
});

// A message in JSON format is parsed, its keys turn into camel case, and draft_modifications
// becomes the visible text. JSON that is still incomplete, as in the middle of a stream, and JSON
// that is no object, such as 5, stay as sent and have no parsed content. In TEXT format even valid
// JSON is left alone.
test.each([
  [
    AssistantMessageProto_Format.JSON,
    '{"draft_modifications": "New text", "search_term": "plans"}',
    'New text',
    { draftModifications: 'New text', searchTerm: 'plans' },
  ],
  [AssistantMessageProto_Format.JSON, '{"content": "Hi"}', '', { content: 'Hi' }],
  [AssistantMessageProto_Format.JSON, '{"content": "H', '{"content": "H', undefined],
  [AssistantMessageProto_Format.JSON, '5', '5', undefined],
  [AssistantMessageProto_Format.TEXT, '{"content": "Hi"}', '{"content": "Hi"}', undefined],
])('format %i: %s reads %j', async (format, sent, text, content) => {
  const value = { format, text: sent };
  const { snapshots } = await ask(async function* () {
    yield { messages: [{ messageType: { case: 'assistantMessage', value } }] };
  });
  const [snapshot] = snapshots;
  expect(snapshot?.messages[0]?.messageType.value).toMatchObject({ text });
  // For cases without content this compares with undefined itself, so _jsonContent must not be
  // set.
  expect(snapshot?.messages[0]?._jsonContent).toEqual(content && expect.objectContaining(content));
  // The unprocessed response keeps the text as it was sent, even where the snapshot's own text was
  // replaced.
  expect(snapshot?.unprocessedResponse.messages[0]?.messageType.value).toMatchObject({
    text: sent,
  });
});
