import { decodeReferences } from '#runtime/text/decode-references.ts';
import { AttachmentError } from '../../attachment-error.ts';
import { unpack } from './unpack.ts';

const documentPath = 'word/document.xml';

/** Every paragraph ends with a line, also those in the cells of a table. */
const separators: Readonly<Record<string, string>> = {
  '/w:p': '\n',
  '/w:tc': '\t',
  '/w:tr': '\n',
  'w:tab': '\t',
  'w:br': '\n',
  'w:cr': '\n',
  // "A-101" isn't A101.
  'w:noBreakHyphen': '\u2011',
};

/** Words that stand in the file without being valid. */
const invalid = [
  // Text boxes stand there a second time, for programs that don't know them.
  /<mc:Fallback>[\s\S]*?<\/mc:Fallback>/g,
  // Where something has been moved away, and how a word is pronounced.
  /<w:(moveFrom|rt)(?:\s[^>]*[^/>])?>[\s\S]*?<\/w:\1>/g,
  // Rows that somebody has proposed to delete.
  /<w:tr(?:\s[^>]*)?>\s*<w:trPr>(?:(?!<\/w:trPr>)[\s\S])*<w:del\s[\s\S]*?<\/w:tr>/g,
  // What is struck, or what nobody sees.
  /<w:r(?:\s[^>]*)?>\s*<w:rPr>(?:(?!<\/w:rPr>)[\s\S])*<w:(?:vanish|d?strike)\s*\/>[\s\S]*?<\/w:r>/g,
];

/** The paragraphs of a document of today's word processors; its tables as lines of cells. */
export function readWordDocument(archive: Uint8Array): string {
  const document = unpack(archive, /^word\/document\.xml$/)[documentPath];
  if (document === undefined) throw new AttachmentError('generic');
  const markup = invalid.reduce((text, pattern) => text.replace(pattern, ''), document);
  const pieces = Array.from(
    markup.matchAll(/<w:t(?:\s[^>]*)?>([^<]*)<\/w:t>|<(\/?\w+:\w+)/g),
    ([, words, tag = '']) =>
      words === undefined ? (separators[tag] ?? '') : decodeReferences(words),
  );
  return pieces.join('').replace(/\n\t/g, '\t').replace(/\t\n/g, '\n').trim();
}
