import { WireReader, WireType, WireWriter } from './wire-format.ts';

/**
 * How values of a kind stand in a Protocol Buffers message. Pages keep a single message of their own, for
 * which the library would take as much room as a third of the launcher.
 */
export interface Kind<Value> {
  wireType: WireType;
  write(writer: WireWriter, value: Value): unknown;
  read(reader: WireReader): Value;
}

interface Field<Value> {
  number: number;
  wireType: WireType;
  /** What a message says that leaves the field out. */
  absent: Value;
  write(writer: WireWriter, value: Value): void;
  /** `former` is what the field has had until then: the values of a list come one by one. */
  read(reader: WireReader, former: Value): Value;
}

type Fields = Readonly<Record<string, Field<unknown>>>;
type MessageOf<Of extends Fields> = {
  [Name in keyof Of]: Of[Name] extends Field<infer Value> ? Value : never;
};

/** What a kind stands for. */
export type ValueOf<Of> = Of extends Kind<infer Value> ? Value : never;

/** A message as text, for the page's local storage. */
export function marshalProto<Value>(kind: Kind<Value>, message: Value): string {
  const writer = new WireWriter();
  kind.write(writer, message);
  // Within others a message begins with its length, which has no place here.
  const bytes = new WireReader(writer.finish()).bytes();
  // One by one: a call can't take as many arguments as a large message has bytes.
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

/** Fails when the text is damaged. */
export function unmarshalProto<Value>(kind: Kind<Value>, text: string): Value {
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
  return kind.read(new WireReader(new WireWriter().bytes(bytes).finish()));
}

export const uint32: Kind<number> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.varint(inRange(BigInt.asUintN, 32, BigInt(value))),
  read: (reader) => Number(BigInt.asUintN(32, reader.varint())),
};
export const int64: Kind<bigint> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.varint(inRange(BigInt.asIntN, 64, value)),
  read: (reader) => BigInt.asIntN(64, reader.varint()),
};
export const bool: Kind<boolean> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.varint(value ? 1n : 0n),
  read: (reader) => reader.varint() !== 0n,
};
export const float: Kind<number> = {
  wireType: WireType.Bit32,
  write: (writer, value) => writer.float(value),
  read: (reader) => reader.float(),
};
export const double: Kind<number> = {
  wireType: WireType.Bit64,
  write: (writer, value) => writer.double(value),
  read: (reader) => reader.double(),
};
export const string: Kind<string> = {
  wireType: WireType.LengthDelimited,
  write: (writer, value) => writer.bytes(new TextEncoder().encode(value)),
  read: (reader) => new TextDecoder().decode(reader.bytes()),
};

/** Fails for numbers that would come back as others. */
function inRange(
  shorten: (bits: number, value: bigint) => bigint,
  bits: number,
  value: bigint,
): bigint {
  if (shorten(bits, value) !== value) throw new RangeError(`${value} has more than ${bits} bits`);
  return value;
}

export function message<Of extends Fields>(fields: Of): Kind<MessageOf<Of>> {
  const all = Object.entries(fields);
  return {
    wireType: WireType.LengthDelimited,
    write(writer, value) {
      const inner = new WireWriter();
      for (const [name, field] of all) field.write(inner, value[name]);
      writer.bytes(inner.finish());
    },
    read(outer) {
      const reader = new WireReader(outer.bytes());
      const value = Object.fromEntries(all.map(([name, { absent }]) => [name, absent]));
      while (!reader.isAtEnd) {
        const { field: number, wireType } = reader.tag();
        const [name, field] = all.find(([, one]) => one.number === number) ?? [];
        // Of a later version.
        if (!name || field?.wireType !== wireType) reader.skip(wireType);
        else value[name] = field.read(reader, value[name]);
      }
      // Each field has read its own value.
      return value as MessageOf<Of>;
    },
  };
}

/** A field that is left out when it has the value `absent`. */
export function field<Value>(number: number, kind: Kind<Value>, absent: Value): Field<Value> {
  const { wireType, read } = kind;
  const write = (writer: WireWriter, value: Value) => {
    if (value !== absent) kind.write(writer.tag(number, wireType), value);
  };
  return { number, wireType, absent, write, read };
}

export function optional<Value>(number: number, kind: Kind<Value>): Field<Value | undefined> {
  const { wireType, read } = kind;
  const write = (writer: WireWriter, value: Value | undefined) => {
    if (value !== undefined) kind.write(writer.tag(number, wireType), value);
  };
  return { number, wireType, absent: undefined, write, read };
}

export function list<Value>(number: number, kind: Kind<Value>): Field<readonly Value[]> {
  const { wireType } = kind;
  return {
    number,
    wireType,
    absent: [],
    write: (writer, values) => {
      for (const value of values) kind.write(writer.tag(number, wireType), value);
    },
    read: (reader, former) => [...former, kind.read(reader)],
  };
}
