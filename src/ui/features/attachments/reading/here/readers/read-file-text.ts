import { detectEncoding } from '#runtime/text/detect-encoding.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { guessEncoding } from '#runtime/text/guess-encoding.ts';
import { AttachmentError } from '../../attachment-error.ts';
import type { FileText } from '../../file-text.ts';
import { readOldWordDocument } from './read-old-word-document.ts';
import { readOldWorkbook } from './read-old-workbook.ts';
import { readWordDocument } from './read-word-document.ts';
import { readWorkbook } from './read-workbook.ts';

const readers: Readonly<Record<string, (content: Uint8Array) => string>> = {
  csv: readText,
  txt: readText,
  md: readText,
  markdown: readText,
  doc: readOldWordDocument,
  docx: readWordDocument,
  xls: readOldWorkbook,
  xlsx: readWorkbook,
};

/** By the ending of its name: what browsers make of files depends on the programs of the machine. */
export async function readFileText(file: File): Promise<FileText> {
  const read = readers[fileExtension(file.name).toLowerCase()];
  if (!read) throw new AttachmentError('type');
  return { content: read(new Uint8Array(await file.arrayBuffer())) };
}

/** Whichever program wrote it, and in whichever country. */
function readText(content: Uint8Array): string {
  return new TextDecoder(detectEncoding(content) ?? guessEncoding(content)).decode(content);
}
