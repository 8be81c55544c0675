/** The form of office documents until 2007: a small file system in a file. */
export class CompoundFile {
  readonly #content: Uint8Array;
  readonly #view: DataView;
  readonly #sectorSize: number;
  readonly #smallSectorSize: number;
  /** Streams shorter than this stand in the small sectors. */
  readonly #smallLimit: number;
  /** For each sector, the number of the one after it. */
  readonly #next: number[];
  readonly #smallNext: number[];
  readonly #smallSectors: Uint8Array;
  readonly #entries = new Map<string, { start: number; size: number }>();

  constructor(content: Uint8Array) {
    this.#content = content;
    this.#view = new DataView(content.buffer, content.byteOffset, content.byteLength);
    if (this.#view.getUint32(0) !== 0xd0cf11e0) throw new Error('No compound file');
    this.#sectorSize = 2 ** Math.min(this.#view.getUint16(30, true), 12);
    this.#smallSectorSize = 2 ** Math.min(this.#view.getUint16(32, true), 12);
    this.#smallLimit = this.#view.getUint32(56, true);
    this.#next = this.#tableSectors().flatMap((sector) => numbersIn(this.#sector(sector)));

    const directory = this.#chain(this.#view.getUint32(48, true));
    const view = new DataView(directory.buffer);
    let root = { start: 0, size: 0 };
    for (let at = 0; at + entrySize <= directory.length; at += entrySize) {
      const nameLength = Math.max(0, view.getUint16(at + 64, true) - 2);
      const name = utf16.decode(directory.subarray(at, at + Math.min(nameLength, 62)));
      const entry = { start: view.getUint32(at + 116, true), size: view.getUint32(at + 120, true) };
      if (directory[at + 66] === 5) root = entry;
      else if (!this.#entries.has(name)) this.#entries.set(name, entry);
    }
    this.#smallNext = numbersIn(this.#chain(this.#view.getUint32(60, true)));
    this.#smallSectors = this.#chain(root.start);
  }

  /** The content of a stream. Undefined when there is none of that name. */
  stream(name: string): Uint8Array | undefined {
    const entry = this.#entries.get(name);
    if (!entry) return undefined;
    const { start, size } = entry;
    if (size >= this.#smallLimit) return this.#chain(start).subarray(0, size);
    const length = this.#smallSectorSize;
    const sectors = follow(this.#smallNext, start).map((sector) =>
      this.#smallSectors.subarray(sector * length, (sector + 1) * length),
    );
    return join(sectors).subarray(0, size);
  }

  /** Where the table stands that names the sector after each. */
  #tableSectors(): number[] {
    const sectors = numbersIn(this.#content.subarray(76, 512));
    const perSector = this.#sectorSize / 4 - 1;
    const seen = new Set<number>();
    let more = this.#view.getUint32(68, true);
    while (more < firstMark && !seen.has(more)) {
      seen.add(more);
      const numbers = numbersIn(this.#sector(more));
      sectors.push(...numbers.slice(0, perSector));
      more = numbers[perSector] ?? firstMark;
    }
    return sectors.filter((sector) => sector < firstMark);
  }

  #chain(start: number): Uint8Array<ArrayBuffer> {
    return join(follow(this.#next, start).map((sector) => this.#sector(sector)));
  }

  #sector(index: number): Uint8Array {
    // The first place is taken by the head of the file.
    return this.#content.subarray((index + 1) * this.#sectorSize, (index + 2) * this.#sectorSize);
  }
}

const entrySize = 128;
/** Numbers from here on name no sector. */
const firstMark = 0xfffffffa;
const utf16 = new TextDecoder('utf-16le');

/** A broken file may lead in a circle. */
function follow(next: readonly number[], start: number): number[] {
  const sectors = new Set<number>();
  for (let sector = start; sector < firstMark && !sectors.has(sector); ) {
    sectors.add(sector);
    sector = next[sector] ?? firstMark;
  }
  return [...sectors];
}

function numbersIn(bytes: Uint8Array): number[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return Array.from({ length: Math.floor(bytes.length / 4) }, (_, index) =>
    view.getUint32(index * 4, true),
  );
}

function join(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
