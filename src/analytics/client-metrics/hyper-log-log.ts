const registerCount = 512;
/** Low bits of a hash, after the nine that choose its register. */
const rankBits = 23;
/** Corrects the mean of so many registers, times their number squared. */
const scaledBias = 188686.82445861166;

/** Estimates how many different hashes were added, in 320 bytes however many there are. */
export class HyperLogLog {
  /** The highest rank seen by each register. */
  readonly registers: number[] = new Array(registerCount).fill(0);

  constructor(hashes: readonly number[] = []) {
    for (const hash of hashes) this.add(hash);
  }

  add(hash: number): void {
    if (!(hash >= 0 && hash < 2 ** 32)) {
      throw new Error('add only accepts 32-bit unsigned integers');
    }
    const rest = hash & (2 ** rankBits - 1);
    const rank = Math.clz32(rest) - (32 - rankBits) + 1;
    this.#raise(hash >>> rankBits, rank);
  }

  count(): number {
    const empty = this.registers.filter((rank) => rank === 0).length;
    if (empty === registerCount) return 0;
    const sum = this.registers.reduce((total, rank) => total + 2 ** -rank, 0);
    const estimate = scaledBias / sum;
    if (estimate <= 2.5 * registerCount) {
      return empty > 0 ? registerCount * Math.log(registerCount / empty) : estimate;
    }
    // So many values that different ones begin to share hashes.
    return estimate > 2 ** 32 / 30 ? -(2 ** 32) * Math.log(1 - estimate / 2 ** 32) : estimate;
  }

  /** Afterwards this sketch counts the values of both. */
  merge(other: HyperLogLog): void {
    for (const [index, rank] of other.registers.entries()) this.#raise(index, rank);
  }

  /** 320 bytes, each as a character. */
  compressed(): string {
    const bytes: number[] = [];
    for (let start = 0; start < registerCount; start += 8) {
      bytes.push(...stripCompress(this.registers.slice(start, start + 8)));
    }
    return String.fromCharCode(...bytes);
  }

  #raise(index: number, rank: number): void {
    this.registers[index] = Math.max(this.registers[index] ?? 0, rank);
  }
}

/** Packs eight registers of five bits into five bytes, the first one in the highest bits. */
export function stripCompress(registers: readonly number[]): number[] {
  if (registers.length !== 8) {
    throw new Error('Number of registers in stripCompress routine is not 8');
  }
  if (registers.some((register) => register >= 32)) {
    throw new Error('Register in HLL greater than max allowed value');
  }
  // 40 bits: too many for bit operators, not for numbers.
  const packed = registers.reduce((value, register) => value * 32 + register, 0);
  return [32, 24, 16, 8, 0].map((bits) => Math.floor(packed / 2 ** bits) % 256);
}
