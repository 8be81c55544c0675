/*
 * Feeds scripted events to a `BuildAppAccumulator` and checks the snapshots that come out. The
 * first table follows the reply through growth, success, failure and the ways of asking back; the
 * second checks which messages a turn begins with. The last test checks what is gathered beside
 * the messages, and that an earlier snapshot stays as it was.
 */
import { expect, test } from 'vitest';
import { BuildAppAccumulator } from './build-app-accumulator.ts';
import type { AgenticAppEvent, RefinementHint } from './contract.ts';

const hint: RefinementHint = {
  dimension: 'audience',
  displayType: 'chips',
  optionsType: 'single_select',
  priority: 1,
  rerunType: 'full',
  message: 'Who is it for?',
  options: [{ label: 'My team', value: 'team', selected: false }],
};
const say = (text: string): AgenticAppEvent => ({ type: 'conversation_response', text });
const error: AgenticAppEvent = { type: 'error', message: 'No more room', retryable: true };
const done: AgenticAppEvent = {
  type: 'turn_completed',
  appId: 'app',
  requestId: 'request',
  spanId: '',
};
/**
 * The questions as a server may write them into the reply's text, with `response_text` as the
 * words that should remain visible.
 */
const asJson = JSON.stringify({
  refinement_hints: [{ dimension: 'audience', type: 'chips', options: [{ value: 'team' }] }],
  response_text: 'One question:',
});

// In the JSON-only row the cut after 30 characters falls inside the word "dimension", so neither
// piece can be parsed alone; the questions are read once `done` arrives. Where an error follows
// questions, the expected status is still "success" and the error's message doesn't appear.
test.each<[string, AgenticAppEvent[], object]>([
  ['grows', [say('Rea'), say('dy')], { status: 'streaming', text: 'Ready', isStreaming: true }],
  ['ends', [say('Ready'), done], { status: 'success', text: 'Ready', isStreaming: false }],
  ['fails', [say('Rea'), error], { status: 'error', text: 'No more room', isStreaming: false }],
  [
    'asks back, and tells the questions once more as JSON',
    [{ type: 'refinement_hints', hints: [hint] }, say(asJson), say('Tell me.')],
    { text: 'Tell me.', cards: ['audience'] },
  ],
  [
    'asks back in JSON only',
    [say(asJson.slice(0, 30)), say(asJson.slice(30)), done],
    { status: 'success', text: 'One question:', cards: ['audience'], isStreaming: false },
  ],
  [
    'asks back in JSON, then fails',
    [say(asJson), error],
    { status: 'success', text: 'One question:', cards: ['audience'] },
  ],
  [
    'fails after it has asked back',
    [say('Hm. '), { type: 'refinement_hints', hints: [hint] }, error],
    { status: 'success', text: 'Hm. ', cards: ['audience'], isStreaming: false },
  ],
  [
    'takes its JSON back',
    [say('{"refi'), { type: 'refinement_hints', hints: [] }],
    { status: 'success', text: '', cards: [] },
  ],
])('a reply %s', (_, events, expected) => {
  const chat = new BuildAppAccumulator();
  chat.addUserMessage('Collect questions', []);
  const { messages, isStreaming } = chat.processEvents(events);
  // Without prior messages the user's message takes place 0 and the reply place 1.
  const reply = messages[1];
  if (reply?.messageType.case !== 'assistantMessage') throw new Error('No reply');
  const { text, flair = [] } = reply.messageType.value;
  // Narrows the flair down to refinement cards and keeps their dimensions, so a reply without
  // cards gives an empty list.
  const cards = flair.flatMap(({ payload_or_empty: payload }) =>
    payload?.['.tag'] === 'payload' && payload.component?.['.tag'] === 'refinement_cards'
      ? (payload.component.cards ?? []).map(({ dimension }) => dimension)
      : [],
  );
  // `toMatchObject` checks just the keys that a row names. The row ending in "Tell me." names no
  // status, since text that arrives after the questions sets the reply to "streaming" again.
  expect({ status: reply.status, text, cards, isStreaming }).toMatchObject(expected);
});

// Each row gives the text, the attachments, the options and the kinds of message expected. A
// document alone opens a reply without a user message; the first row has nothing to send, so it
// expects no messages and no streaming.
test.each([
  ['', [], {}, []],
  ['', [{ uuid: 'd1' }], {}, ['assistantMessage']],
  ['', [], { forceAssistantTurn: true }, ['assistantMessage']],
  [
    '',
    [],
    { forceAssistantTurn: true, includeHiddenUserMessage: true, rephrased: 'Go on' },
    ['userMessage', 'assistantMessage'],
  ],
  ['Go on', [], {}, ['userMessage', 'assistantMessage']],
])('%j with %j and %j begins %j', (text, attachments, options, expected) => {
  const chat = new BuildAppAccumulator();
  const { messages, isStreaming } = chat.addUserMessage(text, attachments, options);
  expect(messages.map(({ messageType }) => messageType.case)).toEqual(expected);
  // A set drops duplicates, so its size matches only if the user's message and the reply have
  // different ids.
  expect(new Set(messages.map(({ id }) => id)).size).toBe(expected.length);
  expect(isStreaming).toBe(expected.length > 0);
});

test('it tells what has come of the turn', () => {
  const chat = new BuildAppAccumulator();
  chat.addUserMessage('Collect questions', []);
  const inferredConfig = { name: 'Questions', description: '', emoji: '🙋', saveAsWidget: false };
  const version = { appId: 'app', versionId: 'v2', versionNumber: 2 };
  // Taken before the events and checked at the end: it would fail if a snapshot shared its list of
  // versions with the accumulator.
  const before = chat.getSnapshot();
  // The second classifier event has no config and must not erase the first. Likewise the empty
  // `appId` at the end must leave "app" in place. `attachmentsUpdatedSeq` becomes 1 because it
  // counts events, whatever `totalCount` says.
  const after = chat.processEvents([
    { type: 'classifier_stage_result', inferredConfig },
    { type: 'classifier_stage_result' },
    { type: 'attachments_updated', totalCount: 3 },
    { type: 'version_ready', ...version },
    { ...done, appId: '' },
  ]);
  expect(after).toMatchObject({
    appId: 'app',
    inferredConfig,
    latestVersion: version,
    versions: [version],
    attachmentsUpdatedSeq: 1,
  });
  expect(before).toMatchObject({ appId: '', versions: [], attachmentsUpdatedSeq: 0 });
});
