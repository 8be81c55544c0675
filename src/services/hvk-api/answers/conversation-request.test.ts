/*
 * Checks how the positional arguments of a question become the message that the cloud reads, and
 * how documents are converted in both directions. Most tests go through one helper that builds the
 * request, encodes it and decodes it again, so they see only what survives the wire. The document
 * conversions are also called directly where their result matters by itself. The trace annotation
 * is state shared by the whole module, so it is reset after each test.
 */
import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { afterEach, expect, test } from 'vitest';
import { documentInfoToSource } from '#chat-model/document-info-to-source.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { ConversationsUserRequestSchema, DocumentInfoSchema } from '#schemas/conversation.ts';
import { ChannelType, ConnectorType } from '#schemas/search-result.ts';
import {
  buildConversationsUserRequest,
  type ConversationArguments,
} from './conversation-request.ts';
import { sourceToDocumentInfo } from './source-to-document-info.ts';
import { setTraceAnnotation } from './trace-annotation.ts';

// Called without an argument it clears the annotation; otherwise the tags set in one test would go
// along with the questions of the next.
afterEach(() => setTraceAnnotation());

/** What arrives in the cloud. `given` are arguments by their position, counted from 1. */
function send(given: Readonly<Record<number, unknown>>) {
  // Fills all 28 positions, those not given with undefined. Index 0 takes given[1], so { 2: 'c1' }
  // becomes [undefined, 'c1', undefined, …].
  const all = Array.from({ length: 28 }, (_, index) => given[index + 1]);
  const request = buildConversationsUserRequest(...(all as ConversationArguments));
  // Encoding rejects values that a field can't hold, such as an integer out of range, which
  // comparing the built message alone would not reveal.
  const bytes = toBinary(ConversationsUserRequestSchema, request);
  return fromBinary(ConversationsUserRequestSchema, bytes);
}

test('each argument goes to its field', () => {
  // Positions 11, 17, 25 and 28 are converted on the way and have tests of their own. Position 7
  // is left out on purpose of the check below: the payload then has to be '{}'.
  const request = send({
    1: 'hello',
    2: 'c1',
    3: [{ id: 'm1' }],
    4: 'experiment',
    5: 'omnibox',
    6: 'model',
    8: [{ title: 'Plan' }],
    9: ['write'],
    10: 'rephrased',
    12: { searchTarget: { case: 'webSearch', value: {} } },
    13: true,
    14: 'folder',
    15: true,
    16: 'stack',
    18: { returnDiagnostics: true },
    19: { surface: 'launcher' },
    20: true,
    21: true,
    22: ['chart'],
    23: 'token',
    24: 'local',
    26: true,
    27: 'm2',
  });
  expect(request).toMatchObject({
    conversationId: 'c1',
    history: [{ id: 'm1' }],
    experimentSetting: 'experiment',
    source: 'omnibox',
    modelChoice: 'model',
    searchParams: { searchTarget: { case: 'webSearch' } },
    skipPersistence: true,
    diagnosticsConfig: { returnDiagnostics: true },
    sourceInfo: { surface: 'launcher' },
    enableAdvancedCitations: true,
    debugEnabled: true,
    flairCapabilities: ['chart'],
    sharingToken: 'token',
    clientConversationId: 'local',
    excludeHistory: true,
    clientMessageId: 'm2',
    userMessage: {
      text: 'hello',
      agentPayload: '{}',
      attachments: [{ title: 'Plan' }],
      agentIds: ['write'],
      rephrased: 'rephrased',
      kqzSearchScope: 'folder',
      llmIgnore: true,
      stackIdScope: 'stack',
    },
  });
});

// An empty list of agents and empty preferences are not sent at all, while an explicit false is:
// switched off differs from not chosen.
test.each<[argument: number, given: unknown, field: string, sent: unknown]>([
  [17, 'allow-all', 'supportedAgents', { allowAll: true, agents: [] }],
  [17, ['write'], 'supportedAgents', { allowAll: false, agents: ['write'] }],
  [17, [], 'supportedAgents', undefined],
  [25, { enableWebSearch: false }, 'userPreferenceOptions', { enableWebSearch: false }],
  [25, {}, 'userPreferenceOptions', undefined],
  [11, undefined, 'clientContext', undefined],
  [11, { timezone: 'UTC' }, 'clientContext', { timezone: 'UTC' }],
])('argument %i %j is sent as %s %j', (argument, given, field, sent) => {
  const value: unknown = Reflect.get(send({ [argument]: given }), field);
  // An object pattern can't express a missing field, so rows without an expected value take the
  // other branch.
  if (sent) expect(value).toMatchObject(sent);
  else expect(value).toBeUndefined();
});

test("a developer's tags go along, and what the caller says counts before theirs", () => {
  // Both sides set "place": the caller's 'c' replaces the annotation's 'b', while "team", which
  // only the annotation has, stays.
  setTraceAnnotation({ tags: ['slow'], metadata: { team: 'a', place: 'b' } });
  const context = { traceData: { metadata: { place: 'c' } } };
  expect(send({ 11: context }).clientContext?.traceData).toMatchObject({
    tags: ['slow'],
    metadata: { team: 'a', place: 'c' },
  });
  // The annotation is still set here, but it travels only inside a client context that the caller
  // gave.
  expect(send({}).clientContext).toBeUndefined();
});

test('an action on an answer keeps the parameters that are texts', () => {
  // Of the two parameters only "to" is tagged as a string; "count" must vanish without spoiling
  // the rest of the action.
  const params = [
    { key: 'to', value: { '.tag': 'string_value', string_value: 'Maya' } },
    { key: 'count', value: { '.tag': 'number_value', number_value: 2 } },
  ];
  const { userMessage } = send({ 28: { envelope_id: 'e', action_id: 'approve', params } });
  expect(userMessage?.flairAction).toMatchObject({
    envelopeId: 'e',
    actionId: 'approve',
    params: [{ key: 'to', value: { case: 'stringValue', value: 'Maya' } }],
  });
});

test('an attachment is sent with its contents, and without how it was found', () => {
  const source: SourceDocument = {
    title: 'Plan',
    citationType: 'inline',
    retrievalSource: 'search',
    previewUrl: 'https://example.com/preview',
    connectorInfo: { connectorType: { '.tag': 'slack' }, icon: { lightUrl: 'l' } },
    kqzRetrieverInfo: { kqzFileIdentifier: { fileId: 'f' } },
    documentContent: {
      pages: [
        {
          page_num: 2,
          items: [
            { content: { '.tag': 'text', value: 'Hi' }, embeddings: [0.5] },
            { content: { '.tag': 'image', bytes: 'AQI=' } },
            {},
          ],
        },
      ],
    },
    citationInfos: [{ citationId: '1', media: { citedTimestampSeconds: 3 } }, {}],
  };
  // Converted without the wire, so this shows what the converter itself leaves out.
  const document = sourceToDocumentInfo(source);
  // Two citation entries go in and one comes out: the one that has neither id nor media is
  // dropped.
  expect(document).toMatchObject({
    title: 'Plan',
    citationType: '',
    retrievalSource: '',
    previewUrl: '',
    connectorInfo: { connectorType: ConnectorType.SLACK, icon: { lightUrl: 'l', darkUrl: '' } },
    kqzRetrieverInfo: { kqzFileIdentifier: { fileId: 'f', linkInfo: { url: '' } } },
    citationInfos: [{ citationId: '1', citationType: { case: 'media' } }],
  });
  // The page number becomes a bigint, the base64 text 'AQI=' becomes the bytes 1 and 2, and an
  // item without content keeps its place with no case set.
  expect(document.documentContent?.pages[0]).toMatchObject({
    pageNum: 2n,
    items: [
      { content: { case: 'text', value: 'Hi' }, embeddings: [0.5] },
      { content: { case: 'image', value: { bytes: new Uint8Array([1, 2]) } } },
      { content: { case: undefined } },
    ],
  });
});

// A fraction is cut off and digits in a string are read as a number. What is no number, or is too
// large for the 64-bit field as 1e300 is, goes as zero, so one odd date can't keep the whole
// question from being sent.
test.each([
  [1_700_000_000_000, 1_700_000_000_000n],
  [1_700_000_000_000.25, 1_700_000_000_000n],
  ['1700000000000', 1_700_000_000_000n],
  ['soon', 0n],
  [1e300, 0n],
  [undefined, 0n],
])('an attachment changed at %s can be sent', (lastUpdatedMs, sent) => {
  const { userMessage } = send({ 8: [{ lastUpdatedMs }] });
  expect(userMessage?.attachments[0]?.lastUpdatedMs).toBe(sent);
});

test('a cited document in the form of the chat', () => {
  // The opposite direction: a message from the cloud becomes the plain object that the chat uses.
  const cited = create(DocumentInfoSchema, {
    title: 'Thread',
    lastUpdatedMs: 5n,
    channel: {
      id: 'c',
      createdAtMs: 7n,
      members: [{ displayName: 'Maya' }],
      type: ChannelType.PRIVATE,
    },
    creator: { displayName: 'Oliver' },
    highlights: { body: { text: ['a'] } },
    kqzRetrieverInfo: { kqzFileIdentifier: { fileId: 'f' } },
    citationInfos: [{}, { citationId: '1' }],
  });
  // The bigint times turn into numbers. The channel takes snake_case keys and a tagged type,
  // whereas the creator keeps its camelCase ones. The citation without an id is dropped.
  const source = documentInfoToSource(cited);
  expect(source).toMatchObject({
    title: 'Thread',
    lastUpdatedMs: 5,
    channel: {
      id: 'c',
      created_at_ms: 7,
      members: [{ display_name: 'Maya' }],
      type: { '.tag': 'channel_type_private' },
    },
    creator: { displayName: 'Oliver' },
    highlights: { body: { text: ['a'] } },
    citationInfos: [{ citationId: '1' }],
  });
  // Compared exactly, because a link that the message lacks must not turn up here as an empty
  // object.
  expect(source.kqzRetrieverInfo).toEqual({ kqzFileIdentifier: { fileId: 'f' } });
  // Even a document without a channel gets a complete one, with an empty member list and the unset
  // type.
  expect(documentInfoToSource(create(DocumentInfoSchema)).channel).toEqual({
    id: '',
    name: '',
    url: '',
    created_at_ms: 0,
    members: [],
    type: { '.tag': 'channel_type_unset' },
  });
});
