import { fileExtension } from '#runtime/text/file-name.ts';
import { AttachmentError } from '../attachment-error.ts';
import { checkFileText, type FileText } from '../file-text.ts';
import { readWordDocument } from './read-word-document.ts';
import { readWorkbook } from './read-workbook.ts';

type Reader = (content: Uint8Array<ArrayBuffer>) => string | Promise<string>;

const readers: Readonly<Record<string, Reader>> = {
  csv: readText,
  txt: readText,
  md: readText,
  markdown: readText,
  docx: readWordDocument,
  xlsx: readWorkbook,
};

/** By the ending of its name: what browsers make of files depends on the programs of the machine. */
export async function readFileText(file: File): Promise<FileText> {
  const read = readers[fileExtension(file.name).toLowerCase()];
  if (!read) throw new AttachmentError('type');
  const content = await read(new Uint8Array(await file.arrayBuffer()));
  return checkFileText({ content });
}

/** UTF-8, or what old programs of the west write; UTF-16 begins with a mark. */
function readText(content: Uint8Array): string {
  const mark = ((content[0] ?? 0) << 8) | (content[1] ?? 0);
  if (mark === 0xfffe) return new TextDecoder('utf-16le').decode(content);
  if (mark === 0xfeff) return new TextDecoder('utf-16be').decode(content);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(content);
  } catch {
    return new TextDecoder('windows-1252').decode(content);
  }
}
