import { closeSync, constants, fstatSync, openSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { rawPath, unreadable } from '#runtime/linux/raw-path.ts';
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

/** Bytes that hold so much text: a character has up to four, and pages have more tags than words. */
const plainLimit = 4 * textLimit;
const markupLimit = 10 * textLimit;

const plain = (content: Buffer) => decode(content.subarray(0, plainLimit));
const markup = async (content: Buffer) =>
  readPageText(await decode(content.subarray(0, markupLimit)));
const archive = (textFiles: RegExp) => (content: Buffer) =>
  readArchiveText(content, textFiles, textLimit);

/** How files are read that aren't plain text, by the endings of their names. */
const readers: Readonly<Record<string, ReadText>> = {
  pdf: readPdfText,
  html: markup,
  htm: markup,
  xml: markup,
  docx: archive(/^word\/(document|header\d*|footnotes)\.xml$/),
  pptx: archive(/^ppt\/(slides|notesSlides)\/[^/]+\.xml$/),
  xlsx: archive(/^xl\/sharedStrings\.xml$/),
  odt: archive(/^content\.xml$/),
  odp: archive(/^content\.xml$/),
  ods: archive(/^content\.xml$/),
};

const textTypes = /^(text\/|message\/|application\/(json|yaml|sql|x-))/;

function readerOf(name: string): ReadText | undefined {
  const reader = readers[fileExtension(name).toLowerCase()];
  return reader ?? (textTypes.test(fileKindOf(name)?.mediaType ?? '') ? plain : undefined);
}

export function hasReadableText(name: string, size: number): boolean {
  return size > 0 && size <= sizeLimit && readerOf(name) !== undefined;
}

/** Such files can neither take long nor much memory. */
export function isPlainText(name: string): boolean {
  return readerOf(name) === plain;
}

/** The words of a file; empty when they can't be read. */
export async function readText(folder: string, name: string): Promise<string> {
  try {
    const content = readQuietly(rawPath(join(folder, name)));
    return ((await readerOf(name)?.(content)) ?? '').slice(0, textLimit);
  } catch {
    return '';
  }
}

/** Whichever program wrote it, and in whichever country. Few files need what guesses. */
async function decode(content: Buffer): Promise<string> {
  const text = content.toString('utf8');
  if (isMostlyRead(text)) return text;
  const { decodeText } = await import('#runtime/text/decode-text.ts');
  return decodeText(content);
}

/** A text in UTF-8 may be damaged, or cut off within a letter, and is one all the same. */
function isMostlyRead(text: string): boolean {
  if (!text.includes(unreadable) && !text.includes('\0')) return true;
  let surplus = 0;
  for (let place = 0; place < text.length; place += 1) {
    const code = text.charCodeAt(place);
    if (code === 0 || code === 0xfffd) surplus -= 1;
    else if (code > 0x7f) surplus += 1;
  }
  return surplus > 0;
}

/** Reading leaves no trace: else all files would look as if they had been used. */
function readQuietly(path: string | Buffer): Buffer {
  const flags = constants.O_RDONLY | constants.O_NOFOLLOW | constants.O_NONBLOCK;
  const file = openQuietly(path, flags);
  try {
    if (fstatSync(file).size > sizeLimit) throw new Error('The file has grown too large');
    return readFileSync(file);
  } finally {
    closeSync(file);
  }
}

/** Opens a file without a trace of the reading, which only its owner may do. */
function openQuietly(path: string | Buffer, flags: number): number {
  try {
    return openSync(path, flags | constants.O_NOATIME);
  } catch {
    return openSync(path, flags);
  }
}
