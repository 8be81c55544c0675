/*
 * Takes messages and documents through their conversions and back, to show what survives storage
 * between one answer and the next question. The protobuf fixtures at the top serve the round
 * trips; the other tests bring their own input. The client test works against a mocked route that
 * first serves two pages and then, from the middle of the test on, an empty reply, so the order of
 * its steps matters.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { expect, test, vi } from 'vitest';
import {
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  DocumentInfoSchema,
} from '#schemas/conversation.ts';
import { documentInfoToSource } from './document-info-to-source.ts';
import { documentInfoFromApiJson, documentInfoToApiJson } from './document-json.ts';
import { messageFromProto, messageToProto } from './message-conversion.ts';
import { parseDocumentsJson } from './parse-documents-json.ts';
import { createConversationServerClient } from './server-client.ts';

/**
 * The nanos are a whole number of milliseconds. A Date holds nothing finer, so with any smaller
 * remainder the round trip below couldn't return an equal timestamp.
 */
const messageOf = (
  messageType: MessageInitShape<typeof ConversationMessageProtoSchema>['messageType'],
) =>
  create(ConversationMessageProtoSchema, {
    id: 'a',
    timestamp: { seconds: 1_700_000_000n, nanos: 999_000_000 },
    messageType,
  });

/**
 * Several fields are bigints, which JSON.stringify refuses with an error. The round trip therefore
 * also proves that the conversion turns them into something that JSON can hold.
 */
const document = create(DocumentInfoSchema, {
  uuid: 'd',
  title: 'Plan',
  lastUpdatedMs: 5n,
  connectorInfo: { connectorId: 'c', connectorType: 3 },
  fileTypeInfo: { id: 'doc' },
  channel: { id: 'general', type: 1, members: [{ displayName: 'Ada' }] },
  creator: { displayName: 'Ada', email: 'ada@example.com' },
  highlights: { body: { text: ['plan'] } },
  media: { size: 7n },
  kqzRetrieverInfo: { kqzFileIdentifier: { fileId: 'f', linkInfo: { url: 'u' } } },
  citationInfos: [
    { citationId: '1', citationType: { case: 'media' as const, value: { prefixTranscript: 'p' } } },
  ],
});

/**
 * One message for each case that the conversion handles, the last one with no case set at all.
 */
const messages: ConversationMessageProto[] = [
  messageOf({ case: 'systemMessage', value: { text: 'Be kind' } }),
  messageOf({
    case: 'userMessage',
    value: {
      text: 'Hi',
      attachments: [document],
      agentPayload: '{}',
      flairAction: {
        envelopeId: 'e',
        params: [{ key: 'k', value: { case: 'stringValue', value: 'v' } }],
      },
    },
  }),
  messageOf({
    case: 'assistantMessage',
    value: {
      text: 'Hello [1]',
      cited: [document],
      toolCalls: [{ id: 't', name: 'move_files', arguments: '{"a":1}' }],
      flair: [
        {
          envelopeId: 'e',
          payloadOrEmpty: {
            case: 'payload',
            value: {
              component: { case: 'glossaryAnnotation', value: { terms: [{ term: 'API' }] } },
            },
          },
          meta: { createdAtSeconds: 5n },
        },
      ],
    },
  }),
  messageOf({ case: 'toolMessage', value: { toolCallId: 't', name: 'n', content: 'done' } }),
  messageOf(undefined),
];

test('the history of a question holds what the assistant has sent, though it was stored meanwhile', () => {
  for (const message of messages) {
    const stored = messageFromProto(message, 'success');
    // As from the database, apart from dates.
    const { timestamp, ...rest } = stored;
    // JSON would turn the Date into a string, and messageToProto calls getTime on it, so the
    // original Date is put back.
    const loaded = { ...JSON.parse(JSON.stringify(rest)), timestamp };
    expect(messageToProto(loaded)).toEqual(message);
    // 1,700,000,000 seconds make 1,700,000,000,000 ms, and 999,000,000 nanos add 999.
    expect(timestamp?.getTime()).toBe(1_700_000_000_999);
  }
});

test('cards that the assistant doesn’t take back go empty', () => {
  const video = messageOf({
    case: 'assistantMessage',
    value: {
      flair: [
        {
          payloadOrEmpty: {
            case: 'payload',
            value: { component: { case: 'videoCard', value: { title: 'x' } } },
          },
        },
      ],
    },
  });
  // The envelope itself stays in the list; just the component within its payload loses its case.
  const { messageType } = messageToProto(messageFromProto(video, 'success'));
  expect(messageType.value).toMatchObject({
    flair: [{ payloadOrEmpty: { value: { component: { case: undefined } } } }],
  });
});

test('a document that isn’t as it should be is kept as it is', () => {
  // The first document passes the check, and its time becomes a number. The second fails on three
  // keys, yet keeps its title 7 and its score '1' as they came, while 'soon' holds no number and
  // leaves no time. A time of 0 is valid and must not be taken for a missing one. Even null yields
  // a document, so that the list keeps its length.
  const documents = parseDocumentsJson([
    { uuid: 'a', last_updated_ms: '12345', connector_info: { connector_type: 1 } },
    { title: 7, last_updated_ms: 'soon', relevance_score: '1' },
    { last_updated_ms: 0 },
    null,
  ]);
  expect(documents).toMatchObject([
    {
      uuid: 'a',
      title: '',
      lastUpdatedMs: 12_345,
      connectorInfo: { connectorType: 1, icon: undefined },
    },
    { title: 7, lastUpdatedMs: undefined, relevanceScore: '1' },
    { lastUpdatedMs: 0 },
    { title: '', url: '' },
  ]);
});

test('a conversation is read from all its pages, the oldest message first', async () => {
  const messageAt = (id: string, second: number) => ({
    id,
    timestamp: new Date(second * 1000).toISOString(),
    message_type: { '.tag': 'user_message', text: id },
  });
  // Without a cursor this gives the newer page and points to the next; with one it gives the older
  // page and an empty cursor, which ends the reading. Messages within a page already run from old
  // to new, so the later page has to go in front.
  const callRoute = vi.fn(async (_name: string, { cursor }: { cursor?: string }) => ({
    conversation: {
      id: 'chat',
      title: 'Chat',
      draft: { content: 'draft' },
      pinned_ts: 'nonsense',
      share_settings: { audience: { '.tag': 'other' }, sharing_token: 't' },
    },
    messages: cursor ? [messageAt('old', 1)] : [messageAt('new', 3), messageAt('newer', 4)],
    cursor: cursor ? '' : 'next',
  }));
  const client = createConversationServerClient(callRoute as never);
  const { conversation, metadata } = await client.getConversation('chat');
  expect(conversation.messages.map(({ id }) => id)).toEqual(['old', 'new', 'newer']);
  expect(conversation).toMatchObject({ markdownDraft: 'draft', serverConversationId: 'chat' });
  expect(metadata).toMatchObject({ title: 'Chat', pinnedTs: undefined });
  expect(metadata?.shareSettings).toEqual({ audience: 'public', sharingToken: 't' });

  // Replaces the paged replies for the rest of the test. With no conversation in the reply,
  // reading and pinning reject, while asking for metadata alone resolves to undefined.
  callRoute.mockResolvedValue({} as never);
  await expect(client.getConversation('gone')).rejects.toThrow(
    'No conversation from getUserConversation',
  );
  expect(await client.getMetadata('gone')).toBeUndefined();
  await expect(client.pinConversation('gone', true)).rejects.toThrow(
    'No conversation from updateUserConversation',
  );
});

test('a document goes to the routes and back, with as much as they take', () => {
  const source = documentInfoToSource(document);
  const json = documentInfoToApiJson(source);
  expect(json).toMatchObject({
    uuid: 'd',
    last_updated_ms: 5,
    connector_info: { connector_id: 'c', connector_type: 3 },
    channel: { id: 'general', type: { '.tag': 'channel_type_public' } },
    citation_infos: [
      { citation_id: '1', citation_type: { '.tag': 'media', prefix_transcript: 'p' } },
    ],
  });
  expect(json.connector_info).not.toHaveProperty('icon');
  // An empty uuid counts as missing here, so the second argument takes its place.
  expect(documentInfoFromApiJson({ ...json, uuid: '' }, 'fallback')).toMatchObject({
    uuid: 'fallback',
    title: 'Plan',
    connectorInfo: { connectorType: 3 },
    kqzRetrieverInfo: source.kqzRetrieverInfo,
  });
  expect(documentInfoToApiJson({})).toMatchObject({ url: '', relevance_score: 0 });
});
