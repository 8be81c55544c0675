import {
  BinaryReader,
  BinaryWriter,
  base64Decode,
  base64Encode,
  WireType,
} from '@bufbuild/protobuf/wire';

/**
 * How values of a kind stand in a Protocol Buffers message. Pages keep a single message of their own, for
 * which schemas and all that reads them would take as much room as a third of the launcher.
 */
export interface Kind<Value> {
  wireType: WireType;
  write(writer: BinaryWriter, value: Value): unknown;
  read(reader: BinaryReader): Value;
}

interface Field<Value> {
  number: number;
  wireType: WireType;
  /** What a message says that leaves the field out. */
  absent: Value;
  write(writer: BinaryWriter, value: Value): void;
  /** `former` is what the field has had until then: the values of a list come one by one. */
  read(reader: BinaryReader, former: Value): Value;
}

type Fields = Readonly<Record<string, Field<unknown>>>;
type MessageOf<Of extends Fields> = {
  [Name in keyof Of]: Of[Name] extends Field<infer Value> ? Value : never;
};

/** What a kind stands for. */
export type ValueOf<Of> = Of extends Kind<infer Value> ? Value : never;

/** A message as text, for the page's local storage. */
export function marshalProto<Value>(kind: Kind<Value>, message: Value): string {
  const writer = new BinaryWriter();
  kind.write(writer, message);
  // Within others a message begins with its length, which has no place here.
  return base64Encode(new BinaryReader(writer.finish()).bytes());
}

/** Fails when the text is damaged. */
export function unmarshalProto<Value>(kind: Kind<Value>, text: string): Value {
  const message = new BinaryWriter().bytes(base64Decode(text)).finish();
  return kind.read(new BinaryReader(message));
}

export const uint32: Kind<number> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.uint32(value),
  read: (reader) => reader.uint32(),
};
export const int64: Kind<bigint> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.int64(value),
  read: (reader) => BigInt(reader.int64()),
};
export const bool: Kind<boolean> = {
  wireType: WireType.Varint,
  write: (writer, value) => writer.bool(value),
  read: (reader) => reader.bool(),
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
  write: (writer, value) => writer.string(value),
  read: (reader) => reader.string(),
};

export function message<Of extends Fields>(fields: Of): Kind<MessageOf<Of>> {
  const all = Object.entries(fields);
  return {
    wireType: WireType.LengthDelimited,
    write(writer, value) {
      writer.fork();
      for (const [name, field] of all) field.write(writer, value[name]);
      writer.join();
    },
    read(outer) {
      const reader = new BinaryReader(outer.bytes());
      const value = Object.fromEntries(all.map(([name, { absent }]) => [name, absent]));
      while (reader.pos < reader.len) {
        const [number, wireType] = reader.tag();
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
  const write = (writer: BinaryWriter, value: Value) => {
    if (value !== absent) kind.write(writer.tag(number, wireType), value);
  };
  return { number, wireType, absent, write, read };
}

export function optional<Value>(number: number, kind: Kind<Value>): Field<Value | undefined> {
  const { wireType, read } = kind;
  const write = (writer: BinaryWriter, value: Value | undefined) => {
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
