import { closeSync, constants, fstatSync, openSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileExtension } from '#runtime/text/file-name.ts';
import { readArchiveText } from './archive-text.ts';
import { fileKindOf } from './file-kinds.ts';
import { readPageText } from './markup-text.ts';
import { readPdfText } from './read-pdf-text.ts';

/** Bytes. Larger files are mostly data that nobody looks for by its words. */
const sizeLimit = 20_000_000;

/** Characters that are indexed of one file. */
const textLimit = 500_000;

type ReadText = (content: Buffer) => string | Promise<string>;

const plain = (content: Buffer) => content.toString('utf8');
const markup = (content: Buffer) => readPageText(content.toString('utf8'));

/** How files are read that aren't plain text, by the endings of their names. */
const readers: Readonly<Record<string, ReadText>> = {
  pdf: readPdfText,
  html: markup,
  htm: markup,
  xml: markup,
  docx: (content) => readArchiveText(content, /^word\/(document|header\d*|footnotes)\.xml$/),
  pptx: (content) => readArchiveText(content, /^ppt\/(slides|notesSlides)\/[^/]+\.xml$/),
  xlsx: (content) => readArchiveText(content, /^xl\/sharedStrings\.xml$/),
  odt: (content) => readArchiveText(content, /^content\.xml$/),
  odp: (content) => readArchiveText(content, /^content\.xml$/),
  ods: (content) => readArchiveText(content, /^content\.xml$/),
};

const textTypes = /^(text\/|message\/|application\/(json|yaml|sql|x-))/;

function readerOf(name: string): ReadText | undefined {
  const reader = readers[fileExtension(name).toLowerCase()];
  return reader ?? (textTypes.test(fileKindOf(name)?.mediaType ?? '') ? plain : undefined);
}

export function hasReadableText(name: string, size: number): boolean {
  return size > 0 && size <= sizeLimit && readerOf(name) !== undefined;
}

/** The words of a file; empty when they can't be read. */
export async function readText(folder: string, name: string): Promise<string> {
  try {
    const content = readQuietly(join(folder, name));
    return ((await readerOf(name)?.(content)) ?? '').slice(0, textLimit);
  } catch {
    return '';
  }
}

/** Reading leaves no trace: else all files would look as if they had been used. */
function readQuietly(path: string): Buffer {
  const flags = constants.O_RDONLY | constants.O_NOFOLLOW | constants.O_NONBLOCK;
  const file = openQuietly(path, flags);
  try {
    if (fstatSync(file).size > sizeLimit) throw new Error('The file has grown too large');
    return readFileSync(file);
  } finally {
    closeSync(file);
  }
}

/** Only the owner of a file may hide that they read it. */
function openQuietly(path: string, flags: number): number {
  try {
    return openSync(path, flags | constants.O_NOATIME);
  } catch {
    return openSync(path, flags);
  }
}
