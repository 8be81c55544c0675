/** An append-only buffer of bytes. */
export class ByteWriter {
  readonly #bytes: number[] = [];

  u8(value: number): this {
    // Keeps the low eight bits, which `u32be` relies on: it passes its shifted values unmasked.
    this.#bytes.push(Math.trunc(value) & 0xff);
    return this;
  }

  u32be(value: number): this {
    return this.u8(value >>> 24)
      .u8(value >>> 16)
      .u8(value >>> 8)
      .u8(value);
  }

  u64be({ hi, lo }: { hi: number; lo: number }): this {
    return this.u32be(hi).u32be(lo);
  }

  /** Unsigned LEB128 of the value modulo 2^32. */
  varu(value: number): this {
    let rest = value >>> 0;
    // Seven bits at a time, lowest first, with the high bit saying that more follow: 300 becomes
    // 0xac, 0x02.
    while (rest >= 0x80) {
      this.u8((rest & 0x7f) | 0x80);
      rest >>>= 7;
    }
    return this.u8(rest);
  }

  concat(other: ByteWriter): this {
    for (const byte of other.#bytes) this.#bytes.push(byte);
    return this;
  }

  finish(): Uint8Array {
    return Uint8Array.from(this.#bytes);
  }
}
