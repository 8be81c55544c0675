import { AttachmentError } from '../../attachment-error.ts';
import { CompoundFile } from './compound-file.ts';

/** Where the head of the document tells these things. */
const head = { flags: 0x0a, textLength: 0x4c, piecesStart: 0x1a2, piecesSize: 0x1a6 };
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
  const start = view.getUint32(head.piecesStart, true);
  const pieces = table.subarray(start, start + view.getUint32(head.piecesSize, true));
  const text = readPieces(pieces, document).slice(0, view.getUint32(head.textLength, true));
  return toPlainText(text);
}

function readPieces(list: Uint8Array, document: Uint8Array): string {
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
    if (position & 0x40000000) {
      const from = (position & 0x3fffffff) / 2;
      text += western.decode(document.subarray(from, from + length));
    } else {
      text += utf16.decode(document.subarray(position, position + length * 2));
    }
  }
  return text;
}

const western = new TextDecoder('windows-1252');
const utf16 = new TextDecoder('utf-16le');

/** Characters that stand for something else. */
const marks = { cellEnd: 0x07, fieldStart: 0x13, fieldResult: 0x14, fieldEnd: 0x15 };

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
    else if (code >= 0x0b && code <= 0x0d) plain += '\n';
    else if (code >= 0x20 || character === '\t') plain += character;
  }
  return plain.trim();
}

function viewOf(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}
