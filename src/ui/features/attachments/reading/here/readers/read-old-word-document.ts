import { AttachmentError } from '../../attachment-error.ts';
import { CompoundFile } from './compound-file.ts';
import { findRemoved, findRowEnds, type Range } from './old-word-looks.ts';

/** Where the head of the document tells these things. */
const head = { flags: 0x0a, lengths: 0x4c, looks: 0xfa, paragraphs: 0x102, pieces: 0x1a2 };
/** Behind the text follow notes, letterheads, macros, comments, notes at the end and boxes. */
const shownParts = [true, true, false, false, false, true, true];
const isEncrypted = 0x0100;
const hasTableOne = 0x0200;

/** The text of a document from before 2007. It stands in pieces, in the order of their saving. */
export function readOldWordDocument(content: Uint8Array): string {
  const file = new CompoundFile(content);
  const document = file.stream('WordDocument');
  if (!document) throw new AttachmentError('generic');
  const view = viewOf(document);
  const flags = view.getUint16(head.flags, true);
  const table = file.stream(flags & hasTableOne ? '1Table' : '0Table');
  if (!table || flags & isEncrypted) throw new AttachmentError('generic');
  const listAt = (place: number) => {
    const start = view.getUint32(place, true);
    return table.subarray(start, start + view.getUint32(place + 4, true));
  };
  const text = readPieces(listAt(head.pieces), document, {
    removed: findRemoved(document, listAt(head.looks)),
    rowEnds: findRowEnds(document, listAt(head.paragraphs)),
  });
  let end = 0;
  const parts = shownParts.map((isShown, index) => {
    const start = end;
    end += view.getUint32(head.lengths + index * 4, true);
    return isShown ? toPlainText(text.slice(start, end)) : '';
  });
  return parts.filter(Boolean).join('\n');
}

interface Looks {
  removed: readonly Range[];
  rowEnds: readonly Range[];
}

function readPieces(list: Uint8Array, document: Uint8Array, looks: Looks): string {
  const view = viewOf(list);
  let at = 0;
  // Changes of formats come first.
  while (list[at] === 1) at += 3 + view.getUint16(at + 1, true);
  if (list[at] !== 2) throw new AttachmentError('generic');
  // The places of characters, one more than there are pieces, then 8 bytes for each piece.
  const count = (view.getUint32(at + 1, true) - 4) / 12;
  const places = at + 5;
  const descriptions = places + (count + 1) * 4;
  let text = '';
  for (let index = 0; index < count; index++) {
    const length =
      view.getUint32(places + (index + 1) * 4, true) - view.getUint32(places + index * 4, true);
    const position = view.getUint32(descriptions + index * 8 + 2, true);
    const isWestern = (position & 0x40000000) !== 0;
    const from = isWestern ? (position & 0x3fffffff) / 2 : position;
    const width = isWestern ? 1 : 2;
    const bytes = document.subarray(from, from + length * width);
    const piece = (isWestern ? western : utf16).decode(bytes);
    const indexOf = (place: number) => (place - from) / width;
    // Fields still have to end.
    const kept = replaceIn(piece, looks.removed, indexOf, (code) =>
      code >= marks.fieldStart && code <= marks.fieldEnd ? code : 0,
    );
    text += replaceIn(kept, looks.rowEnds, indexOf, (code) =>
      code === marks.cellEnd ? marks.rowEnd : code,
    );
  }
  return text;
}

/** Puts other signs into the place of some, so that all else stays where it is. */
function replaceIn(
  text: string,
  ranges: readonly Range[],
  indexOf: (place: number) => number,
  signFor: (code: number) => number,
): string {
  let replaced = '';
  let done = 0;
  for (const range of ranges) {
    const start = Math.max(done, indexOf(range.from));
    const end = Math.min(text.length, indexOf(range.to));
    if (end <= start) continue;
    replaced += text.slice(done, start);
    for (let at = start; at < end; at++) {
      replaced += String.fromCharCode(signFor(text.charCodeAt(at)));
    }
    done = end;
  }
  return replaced + text.slice(done);
}

const western = new TextDecoder('windows-1252');
const utf16 = new TextDecoder('utf-16le');

/** Characters that stand for something else. */
const marks = {
  cellEnd: 0x07,
  fieldStart: 0x13,
  fieldResult: 0x14,
  fieldEnd: 0x15,
  /** Ours. */
  rowEnd: 0x1d,
  hyphen: 0x1e,
};

function toPlainText(text: string): string {
  let plain = '';
  /** Whether the results of the fields around have begun. Before them stands how they are made. */
  const fields: boolean[] = [];
  for (const character of text) {
    const code = character.charCodeAt(0);
    if (code === marks.fieldStart) fields.push(false);
    else if (code === marks.fieldResult) fields.splice(-1, 1, true);
    else if (code === marks.fieldEnd) fields.pop();
    else if (fields.includes(false)) continue;
    else if (code === marks.cellEnd) plain += '\t';
    else if (code === marks.rowEnd) plain = `${plain.replace(/\t$/, '')}\n`;
    // "A-101" isn't A101.
    else if (code === marks.hyphen) plain += '\u2011';
    else if (code >= 0x0b && code <= 0x0d) plain += '\n';
    else if (code >= 0x20 || character === '\t') plain += character;
  }
  return plain.trim();
}

function viewOf(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}
