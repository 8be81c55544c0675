/*
 * Sends sample messages of the registered schemas through structured clone, binary, JSON and
 * tagged JSON, and expects an equal message back each time. `samples` yields an empty message and
 * filled ones; `fill` walks the members and takes values from `sampleValue`, which calls `fill`
 * again for nested messages and reads `limits` for scalars. A separate test holds the naming rule
 * of tagged JSON to the schemas.
 */
import {
  create,
  type DescField,
  type DescMessage,
  equals,
  fromBinary,
  fromJson,
  type Message,
  ScalarType,
  toBinary,
  toJson,
} from '@bufbuild/protobuf';
import { protoSnakeCase, type ReflectMessage, reflect } from '@bufbuild/protobuf/reflect';
import { TimestampSchema, ValueSchema } from '@bufbuild/protobuf/wkt';
import { expect, test } from 'vitest';
import { schemaRegistry } from './registry.ts';
import { fromTaggedJson, toTaggedJson } from './tagged-json.ts';

/**
 * The library's own types aren't tested by themselves, but still occur as fields of other
 * messages.
 */
const messages = [...schemaRegistry].filter(
  (type): type is DescMessage =>
    type.kind === 'message' && !type.typeName.startsWith('google.protobuf.'),
);

test.each(messages.map((schema) => [schema.typeName, schema] as const))(
  '%s arrives as it was sent',
  (_, schema) => {
    for (const message of samples(schema)) {
      const arrived = {
        'through the mesh': structuredClone(message),
        'in binary': fromBinary(schema, toBinary(schema, message)),
        'as JSON': fromJson(schema, throughText(toJson(schema, message))),
        'as tagged JSON': fromTaggedJson(schema, throughText(toTaggedJson(schema, message))),
      };
      for (const [way, copy] of Object.entries(arrived)) {
        expect(equals(schema, copy, message), way).toBe(true);
      }
    }
  },
);

test('a name in memory gives back the name in the schema, which the type of tagged JSON relies on', () => {
  const members = messages
    // Stays on the machine, in binary.
    .filter(({ file }) => file.name !== 'client-metrics/metrics-cache')
    .flatMap((schema) => schema.members);
  // Keeps the check below from passing because the filter left hardly anything.
  expect(members.length).toBeGreaterThan(500);
  // "id3p" has no capital to show where the underscore was, so these two are the known exceptions;
  // another one needs a case in `SchemaName` as well.
  expect(
    members.filter((member) => protoSnakeCase(member.localName) !== member.name).map(String),
  ).toEqual(['field vesk.SearchResult.id_3p', 'field vesk.StackItem.id_3p']);
});

/**
 * Real text shows what an object in memory would hide: a bigint left in the JSON throws here, and
 * an undefined key disappears.
 */
function throughText<T>(json: T): T {
  return JSON.parse(JSON.stringify(json));
}

/** The empty message, then every field set to the largest and to the smallest value it can have. */
function* samples(schema: DescMessage): Generator<Message> {
  yield create(schema);
  // The largest oneof sets the number of rounds. With oneofs of three and two members there are
  // three, in which the smaller one takes members 0, 1 and 0, and seven samples in all. Without
  // any oneof one round remains.
  const choices = Math.max(1, ...schema.oneofs.map((oneof) => oneof.fields.length));
  for (const limit of ['max', 'min'] as const) {
    for (let choice = 0; choice < choices; choice++) {
      yield fill(schema, limit, choice, 0).message;
    }
  }
}

type Limit = 'max' | 'min';

/** `choice` picks the member of each oneof. Messages that hold themselves end at the third level. */
function fill(schema: DescMessage, limit: Limit, choice: number, depth: number): ReflectMessage {
  const message = reflect(schema, wellKnownSample(schema, limit));
  // Depths 0 to 2 are filled; at 3 the message stays as created, which ends the recursion. The
  // library's types keep their prepared sample, since arbitrary limits in a timestamp, say, would
  // have no JSON form.
  if (schema.typeName.startsWith('google.protobuf.') || depth > 2) {
    return message;
  }
  for (const member of schema.members) {
    const field = member.kind === 'oneof' ? member.fields[choice % member.fields.length] : member;
    if (field?.fieldKind === 'list') {
      const list = message.get(field);
      list.add(sampleValue(field, limit, depth));
      // The opposite limit goes in as well, so that a zero or an empty text has to survive as an
      // item, though a plain field may leave it out.
      list.add(sampleValue(field, limit === 'max' ? 'min' : 'max', depth));
    } else if (field?.fieldKind === 'map') {
      message.get(field).set('', sampleValue(field, limit, depth));
      // Assigned to an ordinary object, this key would change the prototype instead of adding an
      // entry.
      message.get(field).set('__proto__', sampleValue(field, limit, depth));
    } else if (field !== undefined) {
      message.set(field, sampleValue(field, limit, depth));
    }
  }
  return message;
}

function wellKnownSample(schema: DescMessage, limit: Limit): Message {
  switch (schema.typeName) {
    case TimestampSchema.typeName:
      // The years 1 and 9999, the limits of a date-time text.
      return limit === 'max'
        ? create(TimestampSchema, { seconds: 253_402_300_799n, nanos: 999_999_999 })
        : create(TimestampSchema, { seconds: -62_135_596_800n });
    case ValueSchema.typeName:
      // `false` must not be mistaken for a missing value; the object covers nesting, a fraction
      // and null.
      return fromJson(ValueSchema, limit === 'max' ? { weights: [1.5, null, 'V2'] } : false);
    default:
      return create(schema);
  }
}

function sampleValue(field: DescField, limit: Limit, depth: number): unknown {
  if (field.message !== undefined) {
    // Nested oneofs take their first member only; the others get their turn when that message is
    // tested itself.
    return fill(field.message, limit, 0, depth + 1);
  }
  // For 'min' the value declared last is taken, which needn't be the smallest: vesk.RecordType
  // gives 5.
  if (field.enum !== undefined) {
    // The largest number isn't listed: enumerations are open.
    return limit === 'max' ? 2 ** 31 - 1 : field.enum.values.at(-1)?.number;
  }
  const [min, max] = limits[field.scalar] ?? [];
  return limit === 'max' ? max : min;
}

/**
 * A scalar type without a row here yields undefined, so a schema that starts using one needs a
 * row. The lower UINT64 value isn't the type's minimum but 2^53 + 1, the first integer that a
 * JavaScript number can't hold: a detour through one would turn 9007199254740993 into
 * 9007199254740992.
 */
const limits: { [Type in ScalarType]?: readonly [min: unknown, max: unknown] } = {
  [ScalarType.STRING]: ['', '"Größe" \u0000\n 👩‍💻'],
  [ScalarType.BOOL]: [false, true],
  [ScalarType.BYTES]: [new Uint8Array(), Uint8Array.from({ length: 256 }, (_, index) => index)],
  [ScalarType.INT32]: [-(2 ** 31), 2 ** 31 - 1],
  [ScalarType.UINT32]: [0, 2 ** 32 - 1],
  [ScalarType.INT64]: [-(2n ** 63n), 2n ** 63n - 1n],
  [ScalarType.UINT64]: [2n ** 53n + 1n, 2n ** 64n - 1n],
  [ScalarType.FLOAT]: [2 ** -149, (2 - 2 ** -23) * 2 ** 127],
  [ScalarType.DOUBLE]: [Number.MIN_VALUE, Number.MAX_VALUE],
};
