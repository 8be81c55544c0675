/** How the values of a Protocol Buffers message are told apart without knowing its schema. */
export const WireType = { Varint: 0, Bit64: 1, LengthDelimited: 2, Bit32: 5 } as const;
export type WireType = (typeof WireType)[keyof typeof WireType];

/** Writes the values of a message, one after the other. */
export class WireWriter {
  readonly #bytes: number[] = [];

  finish(): Uint8Array {
    return Uint8Array.from(this.#bytes);
  }

  tag(field: number, wireType: WireType): this {
    // The lowest three bits hold the type, the rest the number: field 16 with type 1 gives 129,
    // which takes two bytes.
    return this.varint(BigInt(field * 8 + wireType));
  }

  /** Seven bits a byte, the lowest first. */
  varint(value: bigint): this {
    // Negative numbers become their 64-bit two's complement, so -1n takes ten bytes. Without this
    // the loop would end at once and write a wrong byte.
    let rest = BigInt.asUintN(64, value);
    // A set high bit says that more bytes follow: 300 becomes 0xac, then 0x02.
    for (; rest > 0x7fn; rest >>= 7n) this.#bytes.push(Number(rest & 0x7fn) | 0x80);
    this.#bytes.push(Number(rest));
    return this;
  }

  float(value: number): this {
    return this.#fixed(4, (view) => view.setFloat32(0, value, true));
  }

  double(value: number): this {
    return this.#fixed(8, (view) => view.setFloat64(0, value, true));
  }

  /** With their length before them. */
  bytes(value: Uint8Array): this {
    this.varint(BigInt(value.length));
    for (const byte of value) this.#bytes.push(byte);
    return this;
  }

  #fixed(length: number, write: (view: DataView) => void): this {
    const value = new DataView(new ArrayBuffer(length));
    write(value);
    this.#bytes.push(...new Uint8Array(value.buffer));
    return this;
  }
}

/** Reads them back. Fails where the bytes end too early. */
export class WireReader {
  readonly #view: DataView<ArrayBufferLike>;
  #position = 0;

  constructor(bytes: Uint8Array) {
    // The bytes may be a part of a larger buffer, so offset and length have to go along.
    this.#view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }

  get isAtEnd(): boolean {
    return this.#position === this.#view.byteLength;
  }

  tag(): { field: number; wireType: number } {
    const tag = Number(this.varint());
    // Divides instead of shifting, as large field numbers give tags beyond the signed 32 bits of
    // `>>`.
    return { field: Math.floor(tag / 8), wireType: tag % 8 };
  }

  varint(): bigint {
    let value = 0n;
    // Ten bytes at most, enough for 64 bits.
    for (let shift = 0n; shift < 70n; shift += 7n) {
      const byte = this.#view.getUint8(this.#take(1));
      value |= BigInt(byte & 0x7f) << shift;
      // The result is unsigned: a -5n that was written returns as 2n ** 64n - 5n, and a caller who
      // wants the sign has to restore it with `BigInt.asIntN`.
      if (byte < 0x80) return BigInt.asUintN(64, value);
    }
    throw new Error('A number has no end');
  }

  float(): number {
    return this.#view.getFloat32(this.#take(4), true);
  }

  double(): number {
    return this.#view.getFloat64(this.#take(8), true);
  }

  bytes(): Uint8Array {
    const length = Number(this.varint());
    const start = this.#take(length);
    // A view of the same memory, not a copy.
    return new Uint8Array(this.#view.buffer, this.#view.byteOffset + start, length);
  }

  /** Passes over a value. */
  skip(wireType: number): void {
    if (wireType === WireType.Varint) this.varint();
    else if (wireType === WireType.Bit64) this.#take(8);
    else if (wireType === WireType.LengthDelimited) this.bytes();
    else if (wireType === WireType.Bit32) this.#take(4);
    else throw new Error(`There are no values of type ${wireType}`);
  }

  #take(length: number): number {
    const start = this.#position;
    // Checked before the position moves, so a length that claims too much can't carry the reader
    // past the end.
    if (start + length > this.#view.byteLength) throw new Error('The message is cut off');
    this.#position = start + length;
    return start;
  }
}
