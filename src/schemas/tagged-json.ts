import {
  create,
  type DescEnum,
  type DescField,
  type DescMessage,
  type DescOneof,
  type EnumShape,
  fromJson,
  hasOption,
  type JsonObject,
  type JsonValue,
  type MessageShape,
  toJson,
} from '@bufbuild/protobuf';
import {
  isReflectMessage,
  protoSnakeCase,
  type ReflectMessage,
  reflect,
} from '@bufbuild/protobuf/reflect';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { FeatureSet_FieldPresence } from '@bufbuild/protobuf/wkt';
import {
  enum_as_number,
  integer_as_text,
  omit_default,
  omit_defaults,
} from './generated/vesk/json-form_pb.ts';
import { isInt32, scalarFromJson } from './scalar-from-json.ts';
import type { TaggedEnum, TaggedJson } from './tagged-json-type.ts';

/**
 * Writes a message in the form of the cloud's JSON, which is also the form of stored answers:
 *
 * - keys are the schema's names;
 * - a oneof is one object whose ".tag" names the member. A message's fields stand beside the tag,
 *   any other value stands there under the member's name. No member, or one that this build
 *   doesn't know, has the tag "other";
 * - an enumeration is an object whose ".tag" is the value's name in lower case. A number that
 *   the schema doesn't list stays a number;
 * - a 64-bit integer is a number as long as a number holds it exactly, and text beyond.
 *
 * Fields marked in the schemas depart from this (see json-form.proto).
 */
export function toTaggedJson<Desc extends DescMessage>(
  schema: Desc,
  message: MessageShape<Desc>,
): TaggedJson<MessageShape<Desc>> {
  // The type says of each schema what the functions below do for all of them.
  return messageToJson(reflect(schema, message, false)) as TaggedJson<MessageShape<Desc>>;
}

/**
 * Reads that form. It never fails: what is missing, unknown or doesn't fit its field leaves the
 * field at its default, since one odd value must not cost the user a whole conversation.
 */
export function fromTaggedJson<Desc extends DescMessage>(
  schema: Desc,
  json: unknown,
): MessageShape<Desc> {
  const message = create(schema);
  if (isRecord(json)) {
    readFields(reflect(schema, message, false), json);
  }
  return message;
}

export function enumToTaggedJson(schema: DescEnum, value: number): TaggedEnum {
  const name = schema.value[value]?.name;
  return name === undefined ? value : { '.tag': name.toLowerCase() };
}

/**
 * Reads a tag, a bare name or a number. Case doesn't matter, nor whether the name still has the
 * prefix that all names of the enumeration share. Anything else reads as 0.
 */
export function enumFromTaggedJson<Desc extends DescEnum>(
  schema: Desc,
  json: unknown,
): EnumShape<Desc> {
  return enumFromJson(schema, json) as EnumShape<Desc>;
}

function messageToJson(message: ReflectMessage): JsonValue {
  if (isWellKnown(message.desc)) {
    return toJson(message.desc, message.message);
  }
  const json: JsonObject = {};
  for (const member of message.members) {
    if (member.kind === 'oneof') {
      json[member.name] = oneofToJson(message, member);
    } else if (isWritten(message, member)) {
      json[member.name] = fieldToJson(message, member);
    }
  }
  return json;
}

function isWritten(message: ReflectMessage, field: DescField): boolean {
  return (
    message.isSet(field) ||
    (field.presence === FeatureSet_FieldPresence.IMPLICIT &&
      !hasOption(field, omit_default) &&
      !hasOption(field.parent, omit_defaults))
  );
}

function oneofToJson(message: ReflectMessage, oneof: DescOneof): JsonObject {
  const field = message.oneofCase(oneof);
  if (field === undefined) {
    // A process with newer schemas may have sent a member that isn't known here.
    const member: { value?: unknown } = Reflect.get(message.message, oneof.localName);
    return { '.tag': 'other', ...(isRecord(member.value) ? recordToJson(member.value) : {}) };
  }
  const json = fieldToJson(message, field);
  return field.fieldKind === 'message' && isRecord(json)
    ? { '.tag': field.name, ...json }
    : { '.tag': field.name, [field.name]: json };
}

function fieldToJson(message: ReflectMessage, field: DescField): JsonValue {
  switch (field.fieldKind) {
    case 'list':
      return Array.from(message.get(field), (item) => valueToJson(field, item));
    case 'map':
      return Object.fromEntries(
        Array.from(message.get(field), ([key, item]) => [String(key), valueToJson(field, item)]),
      );
    default:
      return valueToJson(field, message.get(field));
  }
}

function valueToJson(field: DescField, value: unknown): JsonValue {
  if (isReflectMessage(value)) {
    return messageToJson(value);
  }
  if (field.enum !== undefined && typeof value === 'number') {
    return hasOption(field, enum_as_number) ? value : enumToTaggedJson(field.enum, value);
  }
  if (typeof value === 'bigint' && hasOption(field, integer_as_text)) {
    return value.toString();
  }
  return plainToJson(value);
}

function plainToJson(value: unknown): JsonValue {
  switch (typeof value) {
    case 'string':
    case 'number':
    case 'boolean':
      return value;
    case 'bigint':
      return Number.isSafeInteger(Number(value)) ? Number(value) : value.toString();
    default:
      if (value instanceof Uint8Array) {
        return base64Encode(value);
      }
      if (Array.isArray(value)) {
        return value.map(plainToJson);
      }
      return isRecord(value) ? recordToJson(value) : null;
  }
}

function recordToJson(record: Readonly<Record<string, unknown>>): JsonObject {
  return Object.fromEntries(
    Object.entries(record)
      .filter(([name, value]) => !name.startsWith('$') && value !== undefined)
      .map(([name, value]) => [protoSnakeCase(name), plainToJson(value)]),
  );
}

function readFields(message: ReflectMessage, json: Readonly<Record<string, unknown>>): void {
  for (const member of message.members) {
    const value = json[member.name];
    if (value === undefined || value === null) {
      continue;
    }
    if (member.kind === 'oneof') {
      readOneof(message, member, value);
    } else {
      readField(message, member, value);
    }
  }
}

function readOneof(message: ReflectMessage, oneof: DescOneof, json: unknown): void {
  if (!isRecord(json)) {
    return;
  }
  const field = oneof.fields.find((candidate) => candidate.name === json['.tag']);
  if (field !== undefined) {
    readField(message, field, field.fieldKind === 'message' ? json : json[field.name]);
  }
}

function readField(message: ReflectMessage, field: DescField, json: unknown): void {
  if (field.fieldKind === 'list') {
    const list = message.get(field);
    for (const item of Array.isArray(json) ? json : []) {
      const value = valueFromJson(field, item);
      if (value !== undefined) {
        list.add(value);
      }
    }
  } else if (field.fieldKind === 'map') {
    const map = message.get(field);
    for (const [key, item] of isRecord(json) ? Object.entries(json) : []) {
      const value = valueFromJson(field, item);
      if (value !== undefined) {
        map.set(key, value);
      }
    }
  } else {
    const value = valueFromJson(field, json);
    if (value !== undefined) {
      message.set(field, value);
    }
  }
}

/** A value of the field's type; nothing where the JSON holds no message but should. */
function valueFromJson(field: DescField, json: unknown): unknown {
  if (field.message !== undefined) {
    return messageFromJson(field.message, json);
  }
  if (field.enum !== undefined) {
    return hasOption(field, enum_as_number) && typeof json !== 'number'
      ? 0
      : enumFromJson(field.enum, json);
  }
  return scalarFromJson(field.scalar, json);
}

function messageFromJson(desc: DescMessage, json: unknown): ReflectMessage | undefined {
  if (isWellKnown(desc)) {
    try {
      // fromJson checks what it is given.
      return reflect(desc, fromJson(desc, json as JsonValue, { ignoreUnknownFields: true }), false);
    } catch {
      return undefined;
    }
  }
  if (!isRecord(json)) {
    return undefined;
  }
  const message = reflect(desc, undefined, false);
  readFields(message, json);
  return message;
}

function enumFromJson(desc: DescEnum, json: unknown): number {
  if (typeof json === 'number') {
    return isInt32(json) ? json : 0;
  }
  const tag = isRecord(json) ? json['.tag'] : json;
  if (typeof tag !== 'string') {
    return 0;
  }
  const name = tag.toUpperCase();
  return desc.values.find((value) => value.name === name || value.localName === name)?.number ?? 0;
}

/** Times, empty and free-form values keep the JSON that Protocol Buffers gives them. */
function isWellKnown(desc: DescMessage): boolean {
  return desc.typeName.startsWith('google.protobuf.');
}

function isRecord(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
