import { decodeText } from '#runtime/text/decode-text.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { AttachmentError } from '../../attachment-error.ts';
import type { FileText } from '../../file-text.ts';
import { readOldWordDocument } from './read-old-word-document.ts';
import { readOldWorkbook } from './read-old-workbook.ts';
import { readTablePage } from './read-table-page.ts';
import { readWordDocument } from './read-word-document.ts';
import { readWorkbook } from './read-workbook.ts';

const readers: Readonly<Record<string, (content: Uint8Array) => string>> = {
  csv: decodeText,
  txt: decodeText,
  md: decodeText,
  markdown: decodeText,
  doc: (content) => (isPacked(content) ? readWordDocument : readOldWordDocument)(content),
  docx: readWordDocument,
  xls: readAnyWorkbook,
  xlsx: readWorkbook,
};

/** By the ending of its name: what browsers make of files depends on the programs of the machine. */
export async function readFileText(file: File): Promise<FileText> {
  const read = readers[fileExtension(file.name).toLowerCase()];
  if (!read) throw new AttachmentError('type');
  return { content: read(new Uint8Array(await file.arrayBuffer())) };
}

/** Files of today keep the ending of old ones when somebody renames them. */
const isPacked = ([first, second]: Uint8Array) => first === 0x50 && second === 0x4b;

/** Programs on the web call tables and pages so, too. */
function readAnyWorkbook(content: Uint8Array): string {
  if (isPacked(content)) return readWorkbook(content);
  if (content[0] === 0xd0 || content.includes(0)) return readOldWorkbook(content);
  const text = decodeText(content);
  if (/^\s*</.test(text)) return readTablePage(text);
  if (!/[\t;,]/.test(text)) throw new AttachmentError('generic');
  return text;
}
