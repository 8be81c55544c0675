/*
 * Checks the small message format against the writer of the Protocol Buffers library: the same
 * values must give the same bytes, and those bytes must give the values back. Fields that the kind
 * doesn't know have to be passed over, and damaged or unfitting input has to throw.
 */
import { BinaryWriter, base64Encode, WireType } from '@bufbuild/protobuf/wire';
import { expect, test } from 'vitest';
import {
  double,
  field,
  float,
  int64,
  marshalProto,
  message,
  string,
  uint32,
  unmarshalProto,
} from './stored-message.ts';

const kind = message({
  count: field(1, uint32, 0),
  time: field(2, int64, 0n),
  name: field(3, string, ''),
  share: field(16, double, 0),
  seconds: field(17, float, 0),
});
/**
 * Values at the edges: the largest `uint32`, a negative number, a letter of two bytes, and 0.5,
 * which a 32-bit float holds exactly and so returns unchanged.
 */
const values = { count: 2 ** 32 - 1, time: -5n, name: 'Zoë', share: -0.1, seconds: 0.5 };

/**
 * A function, since each use needs a fresh writer to add to or finish.
 */
const written = () =>
  new BinaryWriter()
    .tag(1, WireType.Varint)
    .uint32(values.count)
    .tag(2, WireType.Varint)
    .int64(values.time)
    .tag(3, WireType.LengthDelimited)
    .string(values.name)
    .tag(16, WireType.Bit64)
    .double(values.share)
    .tag(17, WireType.Bit32)
    .float(values.seconds);

test('a message is written as by the library, and read with what later versions add', () => {
  expect(marshalProto(kind, values)).toBe(base64Encode(written().finish()));
  const later = written()
    .tag(20, WireType.Varint)
    .int64(-1n)
    .tag(21, WireType.Bit64)
    .double(1)
    .tag(22, WireType.Bit32)
    .float(1)
    .tag(23, WireType.LengthDelimited)
    .string('new')
    .finish();
  expect(unmarshalProto(kind, base64Encode(later))).toEqual(values);
});

test('neither half a message nor a number without room counts as one', () => {
  // The missing byte is the last of the four that belong to `seconds`.
  expect(() => unmarshalProto(kind, base64Encode(written().finish().slice(0, -1)))).toThrow();
  expect(() => marshalProto(kind, { ...values, count: -1 })).toThrow();
  expect(() => marshalProto(kind, { ...values, time: 2n ** 63n })).toThrow();
});
