/*
 * Checks the helpers that carry a chat from its launch to its answer: launch requests, sources and
 * documents, cards in answers, open tool calls, progress and the app behind a link. Each test
 * hands plain values to the helpers and compares what comes back, so nothing has to be set up
 * first. The two fixtures at the top are shared between tests and must stay unchanged.
 */
import { expect, test } from 'vitest';
import type { ChatSource } from './chat-source.ts';
import {
  chatSourceToDocument,
  getChatSourceRequestType,
  getChatSourceUuid,
} from './chat-source.ts';
import { getConnectorTypeFromUrl } from './connector-of-url.ts';
import type { ConversationMessage, MessageStatus } from './conversation.ts';
import { collectFlair, type FlairEnvelope, mergePartialUpdate, splitAnswerText } from './flair.ts';
import { createChatLaunchRequest } from './launch-request.ts';
import { findPendingToolCalls } from './pending-tool-calls.ts';
import { conversationProgress, pastProgressSteps, progressStepLabel } from './progress.ts';

/**
 * Has no inclusionType and no url, so whatever a test finds in those places was added by the
 * helper.
 */
const stackItem: ChatSource = { type: 'stack_item', stackItem: { uuid: 'a', name: 'Plan' } };

/**
 * The given value is spread last, so flair or toolCalls join the empty defaults. The cast allows
 * fields to be left out that these tests don't need. Every answer has the same id.
 */
const answer = (
  value: { flair?: FlairEnvelope[]; toolCalls?: { id: string }[] },
  status: MessageStatus = 'success',
) =>
  ({
    id: 'answer',
    status,
    messageType: {
      case: 'assistantMessage',
      value: { text: '', cited: [], context: [], ...value },
    },
  }) as ConversationMessage;

test('a launch request holds what the chat needs, and nothing that is empty', () => {
  // The empty list and the false flag must both vanish from the request. toEqual overlooks keys
  // that are undefined, but would fail on [] or false.
  const fields = { message: 'hello', chatSources: [], isIntentRedirect: false };
  expect(createChatLaunchRequest('omnibox_ask_query', fields)).toEqual({
    ctaSource: 'omnibox_ask_query',
    conversationType: 'Ask',
    message: 'hello',
  });
  // Empty attachments and agentIds survive here, unlike the empty chatSources above: toMatchObject
  // wants the lists to be present and empty.
  const suggested = { message: 'hello', attachments: [], agentIds: [] };
  expect(createChatLaunchRequest('smart_chip_ask', suggested)).toMatchObject(suggested);
  expect(createChatLaunchRequest('serp_follow_up').conversationType).toBe('AskFollowUp');
  // The source gains inclusionType 'summary' from this kind of launch, as the fixture has none.
  const item = { chatSources: [stackItem], scenarioMeta: { type: 'stack' } };
  expect(createChatLaunchRequest('stack_item_summarize', item).chatSources).toEqual([
    { ...stackItem, inclusionType: 'summary' },
  ]);
  expect(() => createChatLaunchRequest('stack_chat', { chatSources: [] })).toThrow(
    'Missing required property',
  );
  // Spreading item keeps scenarioMeta in place, so that only the type of the source differs from a
  // launch that works and the type error is the one that is met.
  const link: ChatSource = { type: 'transient', uuid: 'b', title: '', url: '' };
  expect(() => createChatLaunchRequest('stack_chat', { ...item, chatSources: [link] })).toThrow(
    'Invalid chat source type',
  );
});

test('every source has an identity and becomes a document; unknown ones are refused', () => {
  expect(getChatSourceUuid(stackItem)).toBe('a');
  // Without a url the document gets '', and an empty connector_info still yields a connectorType
  // of 0.
  const hit: ChatSource = {
    type: 'vesk_search_result',
    searchResult: { uuid: 'b', title: 'Plan', branded_type: 'Doc', connector_info: {} },
    inclusionType: 'scope',
  };
  expect(chatSourceToDocument(hit)).toMatchObject({
    uuid: 'b',
    title: 'Plan',
    url: '',
    brandedType: 'Doc',
    inclusionType: 'scope',
    connectorInfo: { connectorType: 0 },
  });
  // The tab has no id, so its address serves as uuid.
  const tab: ChatSource = {
    type: 'browser_tab_snapshot',
    tabInfo: { url: 'https://a.example/', title: 'A' },
    body: 'text',
  };
  expect(chatSourceToDocument(tab)).toMatchObject({ uuid: 'https://a.example/', body: 'text' });
  const other: ChatSource = { type: 'tessel_search_result', searchResult: {} };
  expect(getChatSourceRequestType(other)).toBe('vesk_search_result');
  // The double cast is needed because the union has no such type. The identity is merely
  // undefined, whereas building the document throws as soon as the title is looked up.
  const unknown = { type: 'later' } as unknown as ChatSource;
  expect(getChatSourceUuid(unknown)).toBeUndefined();
  expect(() => chatSourceToDocument(unknown)).toThrow('Unexpected source type: later');
});

test('a card stands at its first place and shows its latest state', () => {
  const card = (state: string): FlairEnvelope => ({
    envelope_id: 'a',
    payload_or_empty: {
      '.tag': 'payload',
      component: { '.tag': 'confirm_prompt', state: { '.tag': state }, result_text: '' },
    },
  });
  // Kept in a variable so that the last check can show that merging left the input untouched.
  const first = card('pending');
  // The second answer updates card 'a', which stays in the first answer's list ahead of 'b'. An
  // envelope without an id can't be matched to another and remains in its own answer.
  const cards = collectFlair([
    answer({ flair: [first, { envelope_id: 'b' }] }),
    answer({ flair: [{ type_uri: 'no id' }, card('execute_success')] }),
  ]);
  expect(cards).toEqual([[card('execute_success'), { envelope_id: 'b' }], [{ type_uri: 'no id' }]]);
  expect(first).toEqual(card('pending'));
});

// Undefined changes nothing and null removes. An empty text or list doesn't wipe a value that
// exists, but '' does fill a gap. Objects merge key by key while lists are replaced, so b goes
// from [1] to [2]. A different '.tag' replaces the whole object, which is why slices disappears.
test.each([
  [{ a: 1 }, undefined, { a: 1 }],
  [{ a: 1 }, null, undefined],
  ['text', '', 'text'],
  [undefined, '', ''],
  [[1], [], [1]],
  [
    { a: 1, b: [1] },
    { b: [2], c: null },
    { a: 1, b: [2] },
  ],
  [
    { '.tag': 'pie', slices: 1 },
    { '.tag': 'series', x: 1 },
    { '.tag': 'series', x: 1 },
  ],
  [0, 5, 5],
])('%j updated by %j is %j', (current: unknown, update, merged) => {
  expect(mergePartialUpdate(current, update)).toEqual(merged);
});

test('an answer is split at its cards; half a mark doesn’t show', () => {
  // The second mark has no closing brackets yet and is held back, while the line break before it
  // is kept.
  expect(splitAnswerText('See [[flair:chart.v1|a]] and\n[[flair:chart.v')).toEqual([
    { type: 'text', text: 'See ' },
    { type: 'card', typeUri: 'chart.v1', envelopeId: 'a' },
    { type: 'text', text: ' and\n' },
  ]);
  // Double brackets alone make no card; the text stays in one piece.
  expect(splitAnswerText('[1] [[not a card]]')).toEqual([
    { type: 'text', text: '[1] [[not a card]]' },
  ]);
});

test('tools wait until they are answered, and not while the answer still comes', () => {
  const toolCalls = [{ id: 'a' }, { id: 'b' }];
  const reply = {
    messageType: { case: 'toolMessage', value: { toolCallId: 'a' } },
  } as ConversationMessage;
  // The reply names 'a', which leaves only 'b' open.
  expect(findPendingToolCalls([answer({ toolCalls }), reply])).toEqual([{ id: 'b' }]);
  expect(findPendingToolCalls([answer({ toolCalls }, 'streaming')])).toEqual([]);
  // A later answer ends the wait, even though neither call got a reply.
  expect(findPendingToolCalls([answer({ toolCalls }), answer({})])).toEqual([]);
});

test('progress is told in words, and ends before the last follow-up question', () => {
  const update = (step: number, message = '', description = '') => ({
    step,
    message,
    description,
    context: [],
    agentId: '',
    terminal: false,
  });
  const search = {
    ...update(0, 'Searching mail', 'Mail of last week'),
    searches: [{ query: 'Prices' }],
  };
  expect(progressStepLabel(search)).toBe('Searching mail');
  expect(progressStepLabel(search, { showsDescriptions: true })).toBe('Mail of last week');
  // Step 2 has no label once answer text is there to be seen.
  expect(progressStepLabel(update(2), { hasAnswerText: true })).toBe('');
  expect(progressStepLabel(update(99))).toBe('Analyzing');
  // The search contributes its description and then its query as separate entries. 'Writing' of
  // step 2 is left out, and the update without any words adds nothing.
  expect(
    pastProgressSteps([search, update(2, 'Writing'), update(5, 'Thinking'), update(1)]),
  ).toEqual(['Mail of last week', 'Prices', 'Thinking']);
  const messages = [answer({}, 'streaming')];
  expect(conversationProgress({ messages, progressUpdates: [update(2)] })).toEqual({
    isWaitingForResponse: true,
    isGeneratingResponse: true,
    isResponseContentComplete: false,
  });
  // Step 4 after step 2 marks the content as complete, yet the response is still awaited because
  // the message itself is streaming.
  expect(conversationProgress({ messages, progressUpdates: [update(2), update(4)] })).toEqual({
    isWaitingForResponse: true,
    isGeneratingResponse: false,
    isResponseContentComplete: true,
  });
});

// The path decides between apps that share a host, as with /wiki and /browse. 'notgithub.com'
// guards the dot before the host: a bare suffix match would take it for GitHub.
test.each([
  ['https://team.atlassian.net/wiki/spaces/A', 'confluence'],
  ['https://team.atlassian.net/browse/A-1', 'jira'],
  ['https://docs.google.com/spreadsheets/d/1', 'google_sheets'],
  ['https://notgithub.com/', undefined],
  ['no address', undefined],
])('%s belongs to %s', (url, type) => {
  expect(getConnectorTypeFromUrl(url)).toBe(type);
});
