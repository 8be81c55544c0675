import { fileExtension } from '#runtime/text/file-name.ts';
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

/** UTF-8, or what old programs of the west write; UTF-16 begins with a mark. */
function readText(content: Uint8Array): string {
  const [first, second] = content;
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(content);
  if (first === 0xfe && second === 0xff) return new TextDecoder('utf-16be').decode(content);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(content);
  } catch {
    return new TextDecoder('windows-1252').decode(content);
  }
}
