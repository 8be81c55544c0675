/*
 * Turns the "Workbook" stream of an old compound file into the text of tables. The stream is first
 * cut into a flat list of records, with continuations joined to the record before them. Shared
 * texts, number looks and sheets are gathered from that list before the cells, which name texts
 * and looks by index. A second walk in the order of the stream then fills the rows of the sheet
 * that began last. TextReader keeps its place between calls, so its reads must follow the order of
 * the fields.
 */
import { AttachmentError } from '../../attachment-error.ts';
import { CompoundFile } from './compound-file.ts';
import { readLook, toNumberText } from './numbers.ts';
import { type Sheet, toTableText } from './table-text.ts';

/** The kinds of records that hold what can be read. */
const kinds = {
  formula: 0x06,
  dateMode: 0x22,
  password: 0x2f,
  continuation: 0x3c,
  sheet: 0x85,
  numbers: 0xbd,
  looks: 0xe0,
  texts: 0xfc,
  text: 0xfd,
  number: 0x203,
  ownText: 0x204,
  truth: 0x205,
  formulaText: 0x207,
  shortNumber: 0x27e,
  format: 0x41e,
  start: 0x809,
} as const;

interface BookRecord {
  kind: number;
  /** The record's place in the stream, in bytes. */
  position: number;
  /** The record's content, followed by that of its continuations. */
  parts: DataView[];
}

/** The sheets of a workbook from before 2007. */
export function readOldWorkbook(content: Uint8Array): string {
  const stream = new CompoundFile(content).stream('Workbook');
  if (!stream) throw new AttachmentError('generic');
  const records = readRecords(stream);
  const ofKind = (kind: number) => records.filter((record) => record.kind === kind);
  if (ofKind(kinds.password).length > 0) throw new AttachmentError('generic');

  const texts = ofKind(kinds.texts).flatMap(readSharedTexts);
  const codes = new Map(
    ofKind(kinds.format).map((record) => {
      const reader = new TextReader(record.parts);
      return [reader.uint16(), reader.text(reader.uint16())];
    }),
  );
  // The order must stay that of the file, since a cell's look is an index into this list.
  const looks = ofKind(kinds.looks).map(({ parts: [part] }) => {
    const id = part?.getUint16(2, true) ?? 0;
    return readLook({ id, code: codes.get(id) });
  });
  const countsFrom1904 = ofKind(kinds.dateMode)[0]?.parts[0]?.getUint16(0, true) === 1;
  const toText = (value: number, look: number) => toNumberText(value, looks[look], countsFrom1904);

  const sheets = new Map<number, Sheet & { rows: string[][] }>(
    ofKind(kinds.sheet).map((record) => {
      const reader = new TextReader(record.parts);
      // The place in the stream where the sheet's own start record stands; the walk below looks it
      // up by the position of that record.
      const position = reader.uint32();
      reader.uint16();
      return [position, { name: reader.text(reader.uint8()), rows: [] }];
    }),
  );

  let rows: string[][] = [];
  let lastFormula: [row: number, column: number] = [0, 0];
  // Writes into the array that the current sheet holds, so nothing has to be handed back. Skipped
  // rows and columns stay as holes.
  const put = (row: number, column: number, value: string) => {
    const values = rows[row] ?? [];
    values[column] = value;
    rows[row] = values;
  };
  for (const { kind, position, parts } of records) {
    const [cell] = parts;
    // A start at a place that no sheet names gets an array of its own, which is thrown away.
    if (kind === kinds.start) rows = sheets.get(position)?.rows ?? [];
    if (!cell || cell.byteLength < 6) continue;
    const row = cell.getUint16(0, true);
    const column = cell.getUint16(2, true);
    const look = cell.getUint16(4, true);
    switch (kind) {
      case kinds.text:
        put(row, column, texts[cell.getUint32(6, true)] ?? '');
        break;
      case kinds.ownText: {
        const reader = new TextReader(parts, 6);
        put(row, column, reader.text(reader.uint16()));
        break;
      }
      case kinds.number:
        put(row, column, toText(cell.getFloat64(6, true), look));
        break;
      case kinds.shortNumber:
        put(row, column, toText(readShortNumber(cell, 6), look));
        break;
      case kinds.numbers:
        // Each number takes 6 bytes, 2 for its look and 4 for its value, and the last 2 bytes of
        // the record belong to none. With 24 bytes, the loop stops at 4, 10 and 16 and fills three
        // columns.
        for (let at = 4; at + 6 <= cell.byteLength - 2; at += 6) {
          const value = readShortNumber(cell, at + 2);
          put(row, column + (at - 4) / 6, toText(value, cell.getUint16(at, true)));
        }
        break;
      case kinds.truth:
        if (cell.getUint8(7) === 0) put(row, column, cell.getUint8(6) ? 'TRUE' : 'FALSE');
        break;
      case kinds.formula:
        // Kept because the record with a formula's text is read without a cell of its own, so it
        // has to follow its formula.
        lastFormula = [row, column];
        // Other results than numbers begin like no number does; texts follow in a record of their own.
        if (cell.getUint16(12, true) !== 0xffff) {
          put(row, column, toText(cell.getFloat64(6, true), look));
        } else if (cell.getUint8(6) === 1) {
          put(row, column, cell.getUint8(8) ? 'TRUE' : 'FALSE');
        }
        break;
      case kinds.formulaText: {
        const reader = new TextReader(parts);
        put(...lastFormula, reader.text(reader.uint16()));
        break;
      }
    }
  }
  // Spreading turns holes into undefined, which map() would otherwise skip: with rows 0 and 2
  // filled, row 1 becomes an empty list.
  return toTableText(
    [...sheets.values()].map(({ name, rows }) => ({
      name,
      rows: [...rows].map((row) => row ?? []),
    })),
  );
}

function readRecords(stream: Uint8Array): BookRecord[] {
  const view = new DataView(stream.buffer, stream.byteOffset, stream.byteLength);
  const records: BookRecord[] = [];
  for (let position = 0; position + 4 <= stream.length; ) {
    const kind = view.getUint16(position, true);
    const size = Math.min(view.getUint16(position + 2, true), stream.length - position - 4);
    const part = new DataView(stream.buffer, stream.byteOffset + position + 4, size);
    if (kind === kinds.continuation) records.at(-1)?.parts.push(part);
    else records.push({ kind, position, parts: [part] });
    position += 4 + size;
  }
  return records;
}

/** Four bytes: a whole number or the upper half of a fraction, either in hundredths or not. */
function readShortNumber(view: DataView, at: number): number {
  // Bit 0 asks for hundredths, and bit 1 marks a whole number in the upper 30 bits. So 403 is 100
  // with both bits set and gives 1, while 0x3ff00000 has neither and is the upper half of the
  // fraction 1.
  const bits = view.getInt32(at, true);
  const half = new DataView(new ArrayBuffer(8));
  half.setInt32(0, bits & ~3);
  const value = bits & 2 ? bits >> 2 : half.getFloat64(0);
  return bits & 1 ? value / 100 : value;
}

/**
 * Each text must be read to its very end, formats included, or those after it would start at the
 * wrong byte. A count that is too high ends with the record.
 */
function readSharedTexts({ parts }: BookRecord): string[] {
  const reader = new TextReader(parts, 4);
  const count = reader.uint32();
  const texts: string[] = [];
  while (texts.length < count && !reader.isAtEnd) texts.push(reader.text(reader.uint16()));
  return texts;
}

/** Reads texts on over the ends of records. */
class TextReader {
  readonly #parts: readonly DataView[];
  #part = 0;
  #at: number;

  constructor(parts: readonly DataView[], at = 0) {
    this.#parts = parts;
    this.#at = at;
  }

  get isAtEnd(): boolean {
    return this.#part >= this.#parts.length - 1 && this.#left === 0;
  }

  uint8(): number {
    return this.#take(1).getUint8(0);
  }

  uint16(): number {
    return this.#take(2).getUint16(0, true);
  }

  uint32(): number {
    return this.#take(4).getUint32(0, true);
  }

  text(length: number): string {
    const flags = this.uint8();
    const runs = flags & 8 ? this.uint16() : 0;
    const extra = flags & 4 ? this.uint32() : 0;
    let isWide = (flags & 1) === 1;
    let text = '';
    // With 5 wide characters wanted and 6 bytes left, 3 are taken here and 2 from the next part,
    // after its own flag byte.
    while (text.length < length) {
      if (this.#left === 0) {
        if (this.isAtEnd) break;
        // The rest may have characters of another width.
        isWide = (this.uint8() & 1) === 1;
      }
      const width = isWide ? 2 : 1;
      const count = Math.min(length - text.length, Math.floor(this.#left / width));
      if (count === 0) break;
      const bytes = this.#take(count * width);
      text += (isWide ? utf16 : western).decode(bytes);
    }
    this.#skip(runs * 4 + extra);
    return text;
  }

  get #left(): number {
    return (this.#parts[this.#part]?.byteLength ?? 0) - this.#at;
  }

  /** All of it stands in one record. */
  #take(size: number): DataView {
    // Moves on only when more is asked for, so that text() can still see the end of a part and
    // read the flag byte that opens the next.
    if (this.#left === 0 && this.#part < this.#parts.length - 1) {
      this.#part += 1;
      this.#at = 0;
    }
    const part = this.#parts[this.#part];
    if (!part || this.#left < size) throw new AttachmentError('generic');
    const taken = new DataView(part.buffer, part.byteOffset + this.#at, size);
    this.#at += size;
    return taken;
  }

  #skip(size: number): void {
    for (let rest = size; rest > 0 && !this.isAtEnd; ) {
      // With nothing left in this part, one byte is asked for, which makes #take() go on to the
      // next.
      const step = Math.min(rest, this.#left) || Math.min(rest, 1);
      this.#take(step);
      rest -= step;
    }
  }
}

const utf16 = new TextDecoder('utf-16le');
/** Half of the two bytes that each character would have. */
const western = new TextDecoder('latin1');
