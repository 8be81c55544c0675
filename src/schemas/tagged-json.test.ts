/*
 * Pins both directions of the tagged JSON conversion on real schemas: toTaggedJson against literal
 * JSON, fromTaggedJson against messages built with create. The regular form comes first, then what
 * the reader and writer do with members, names and values that the schemas don't know, and last
 * the fields whose schema options change the form. The tests share no state. Where JSON is read,
 * the expected message is built by create, so a field that isn't named there is expected at its
 * default.
 */
import { create, fromBinary } from '@bufbuild/protobuf';
import { BinaryWriter, WireType } from '@bufbuild/protobuf/wire';
import { describe, expect, test } from 'vitest';
import { DocumentInfoSchema } from './conversation.ts';
import {
  ChartType,
  ConfirmPromptDisplayAttributeSchema,
  ConfirmPromptDisplayKindSchema,
  ConfirmPromptSchema,
  FlairActionSchema,
  FlairEnvelopeSchema,
  FlairPayloadSchema,
  ValueFormat,
} from './flair.ts';
import { PersistenceObjectSchema } from './persistent-store.ts';
import { ConnectorType, RecordType, SearchResultSchema } from './search-result.ts';
import { enumFromTaggedJson, fromTaggedJson, toTaggedJson } from './tagged-json.ts';

test('an answer component in the form that the cloud and stored answers have', () => {
  const envelope = create(FlairEnvelopeSchema, {
    envelopeId: 'e1',
    typeUri: 'flair.component.chart.v1',
    payloadOrEmpty: {
      case: 'payload',
      value: {
        component: {
          case: 'chart',
          value: {
            title: 'Hours',
            chartType: ChartType.PIE,
            data: {
              case: 'pieData',
              value: { slices: [{ name: 'Reviews', value: 2.5 }], valueFormat: ValueFormat.COUNT },
            },
          },
        },
      },
    },
    meta: { createdAtSeconds: 1_700_000_000n },
  });
  // Both oneofs hold messages here, so each tag stands among the fields of its member. Fields left
  // at their defaults are written too, such as x_label, ttl_seconds and the unspecified
  // classification. The bigint 1_700_000_000n becomes a number, because a number holds it exactly.
  const json = {
    envelope_id: 'e1',
    type_uri: 'flair.component.chart.v1',
    payload_or_empty: {
      '.tag': 'payload',
      component: {
        '.tag': 'chart',
        title: 'Hours',
        chart_type: { '.tag': 'pie' },
        x_label: '',
        y_label: '',
        data: {
          '.tag': 'pie_data',
          slices: [{ name: 'Reviews', value: 2.5 }],
          value_format: { '.tag': 'count' },
          value_unit: '',
        },
      },
    },
    meta: {
      ttl_seconds: 0,
      data_classification: { '.tag': 'data_classification_unspecified' },
      allow_remote_logs: false,
      created_at_seconds: 1_700_000_000,
    },
  };
  expect(toTaggedJson(FlairEnvelopeSchema, envelope)).toEqual(json);
  // toEqual tells 1_700_000_000 from 1_700_000_000n, so reading has to bring the time back as a
  // bigint.
  expect(fromTaggedJson(FlairEnvelopeSchema, json)).toEqual(envelope);
});

test('a scalar member stands under its own name', () => {
  const action = create(FlairActionSchema, {
    params: [{ key: 'audience', value: { case: 'stringValue', value: 'team' } }],
  });
  // Text has no fields to spread beside the tag, so it needs a key of its own, string_value.
  expect(toTaggedJson(FlairActionSchema, action).params).toEqual([
    { key: 'audience', value: { '.tag': 'string_value', string_value: 'team' } },
  ]);
});

describe('a component that this build does not know', () => {
  test('from the server has no case', () => {
    // A length-delimited field numbered 11, which the payload schema doesn't list as a component.
    // fromBinary therefore leaves the oneof without a case, and there is no value whose fields
    // could be written.
    const bytes = new BinaryWriter().tag(11, WireType.LengthDelimited).string('new').finish();
    const payload = fromBinary(FlairPayloadSchema, bytes);
    expect(payload.component.case).toBeUndefined();
    expect(toTaggedJson(FlairPayloadSchema, payload)).toEqual({ component: { '.tag': 'other' } });
  });

  test('from another process keeps its fields', () => {
    const payload = create(FlairPayloadSchema);
    // The member is put on the finished message by hand, as the schema has no such case. oneofCase
    // then finds no field, and oneofToJson copies the raw value instead: $typeName is dropped,
    // startMs becomes start_ms, and 5n becomes 5.
    Object.assign(payload.component, {
      case: 'timeLine',
      value: { $typeName: 'vesk.flair.TimeLine', startMs: 5n, eventTitles: ['a'] },
    });
    expect(toTaggedJson(FlairPayloadSchema, payload)).toEqual({
      component: { '.tag': 'other', start_ms: 5, event_titles: ['a'] },
    });
  });

  // The first three have a tag that names no field of the oneof, or none at all. 'chart' is no
  // object, so readOneof returns at once, and null is skipped in readFields before that.
  test.each([{ '.tag': 'other', start_ms: 5 }, { '.tag': 'time_line' }, {}, 'chart', null])(
    'reads as no component from %j',
    (component) => {
      expect(fromTaggedJson(FlairPayloadSchema, { component })).toEqual(create(FlairPayloadSchema));
    },
  );
});

// 99 stays although the schema doesn't list it, since every 32-bit integer is kept; 1.5 is none
// and gives 0. Text is put in upper case and compared with both the full name and the one without
// the shared prefix, so 'plain_text' and the long form both give 1.
test.each([
  [1, 1],
  [99, 99],
  ['PLAIN_TEXT', 1],
  ['plain_text', 1],
  ['confirm_prompt_display_kind_plain_text', 1],
  [{ '.tag': 'plain_text' }, 1],
  ['unspecified', 0],
  ['fancy', 0],
  [{}, 0],
  [1.5, 0],
  [undefined, 0],
])('an enumeration reads %j as %i', (json, number) => {
  expect(enumFromTaggedJson(ConfirmPromptDisplayKindSchema, json)).toBe(number);
});

test('a confirm prompt has display attributes only when there are some', () => {
  // An empty list counts as not set, and isWritten then leaves the key out. A single entry makes
  // the list set, and a set field is written whatever its options say.
  const bare = create(ConfirmPromptSchema);
  expect(toTaggedJson(ConfirmPromptSchema, bare)).not.toHaveProperty('display_attributes');
  const prompt = create(ConfirmPromptSchema, {
    displayAttributes: [create(ConfirmPromptDisplayAttributeSchema, { path: 'to' })],
  });
  expect(toTaggedJson(ConfirmPromptSchema, prompt).display_attributes).toHaveLength(1);
});

test('64-bit integers keep every digit, and revisions are text always', () => {
  // 9007199254740993 is the first whole number that a double can't hold: Number() would round it
  // to 9007199254740992. The size therefore becomes text here but stays a number for 7n, while the
  // revision is text in both cases because its field is marked so.
  const large = 2n ** 53n + 1n;
  const object = create(PersistenceObjectSchema, { revision: large, sizeBytes: large });
  const json = toTaggedJson(PersistenceObjectSchema, object);
  expect(json).toMatchObject({ revision: '9007199254740993', size_bytes: '9007199254740993' });
  expect(fromTaggedJson(PersistenceObjectSchema, json)).toEqual(object);
  expect(
    toTaggedJson(
      PersistenceObjectSchema,
      create(PersistenceObjectSchema, { revision: 7n, sizeBytes: 7n }),
    ),
  ).toMatchObject({ revision: '7', size_bytes: 7 });
});

test('a search result holds only what it has, with tags; a document has connector numbers', () => {
  const result = create(SearchResultSchema, {
    uuid: 'r1',
    recordType: RecordType.EVENT,
    connectorInfo: { connectorType: ConnectorType.SLACK },
  });
  // toEqual would fail on any further key with a value, so this also shows that the empty fields
  // of a result are left out. The connector info is matched loosely, since it may carry more keys.
  expect(toTaggedJson(SearchResultSchema, result)).toEqual({
    uuid: 'r1',
    record_type: { '.tag': 'event' },
    connector_info: expect.objectContaining({ connector_type: { '.tag': 'slack' } }),
  });
  const document = create(DocumentInfoSchema, {
    connectorInfo: { connectorType: ConnectorType.SLACK },
  });
  // The same connector is a tag in a search result and the bare number 5 in a document. Reading is
  // as strict: in a field marked that way anything but a number gives 0, even a tag with a known
  // name.
  expect(toTaggedJson(DocumentInfoSchema, document).connector_info?.connector_type).toBe(5);
  expect(
    fromTaggedJson(DocumentInfoSchema, { connector_info: { connector_type: { '.tag': 'slack' } } })
      .connectorInfo?.connectorType,
  ).toBe(0);
});

test('what does not fit a field leaves its default, and the rest is read', () => {
  // Within lists, a scalar that doesn't fit keeps its place with a default, so [1, 'x', 3] becomes
  // [1, 0, 3] and positions still match. An entry that should be a message but isn't is dropped,
  // so the null page vanishes and one page remains. Numbers in text aren't parsed for the score, a
  // lone surrogate becomes U+FFFD, and 2 ** 31 is one more than a 32-bit integer can be.
  expect(
    fromTaggedJson(DocumentInfoSchema, {
      url: 'https://example.com/a',
      title: 7,
      body: 'cut \ud83d',
      last_updated_ms: 'soon',
      relevance_score: '0.5',
      transient: 'yes',
      connector_info: 'slack',
      highlights: { title: null, body: { text: ['a', 1] } },
      media: { size: -1, x_pixels: 1.5, match_type: 2 ** 31 },
      document_content: { pages: [null, { page_num: 1e21, items: [{ embeddings: [1, 'x', 3] }] }] },
      citation_infos: { citation_id: '1' },
    }),
  ).toEqual(
    create(DocumentInfoSchema, {
      url: 'https://example.com/a',
      body: 'cut \ufffd',
      highlights: { body: { text: ['a', ''] } },
      media: {},
      documentContent: { pages: [{ items: [{ embeddings: [1, 0, 3] }] }] },
    }),
  );
});
