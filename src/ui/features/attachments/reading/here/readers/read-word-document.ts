import { decodeReferences } from '#runtime/text/decode-references.ts';
import { attributeOf } from '#runtime/text/office/office-markup.ts';
import { withMargins } from '#runtime/text/office/word-margins.ts';
import { writeRaised } from '#runtime/text/write-raised.ts';
import { AttachmentError } from '../../attachment-error.ts';
import { unpack } from './unpack.ts';

const neededParts =
  /^word\/(?:(?:document|footnotes|endnotes|(?:header|footer)\d*)\.xml|_rels\/document\.xml\.rels)$/;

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

/** Powers, and measures such as m². */
const raisedRun =
  /<w:r(?:\s[^>]*)?>(?:(?!<\/w:r>)[\s\S])*?<w:vertAlign w:val="(su[bp])(?:(?!<\/w:r>)[\s\S])*<\/w:r>/g;

/** A cell that goes over several columns, which have none of their own. */
const wideCell = /<w:gridSpan w:val="(\d{1,2})"\s*\/>(?:(?!<\/?w:tc>)[\s\S])*<\/w:tc>/g;

/**
 * The paragraphs of a document of today's word processors; its tables as lines of cells. The letterhead stands above
 * them, and below what is at the foot of the pages, such as accounts and notes.
 */
export function readWordDocument(archive: Uint8Array): string {
  const parts = unpack(archive, neededParts);
  const document = parts['word/document.xml'];
  if (document === undefined) throw new AttachmentError('generic');
  const relations = new Map(
    Array.from(
      parts['word/_rels/document.xml.rels']?.matchAll(/<Relationship\s[^>]*>/g) ?? [],
      ([tag]) => [
        attributeOf(tag, 'Id'),
        `word/${attributeOf(tag, 'Target').replace(/^\/word\//, '')}`,
      ],
    ),
  );
  const whole = [
    withMargins(document, (id) => parts[relations.get(id) ?? ''] ?? ''),
    ...['word/footnotes.xml', 'word/endnotes.xml'].map((path) => parts[path] ?? ''),
  ].join('');
  const markup = invalid
    .reduce((text, pattern) => text.replace(pattern, ''), whole)
    .replace(wideCell, (cell, columns) => cell + '</w:tc>'.repeat(Math.max(0, columns - 1)))
    .replace(raisedRun, (run, height) =>
      run.replace(
        /(<w:t(?:\s[^>]*)?>)([^<]+)/g,
        (_, tag, words) => tag + writeRaised(words, height === 'sup'),
      ),
    );
  const pieces = Array.from(
    markup.matchAll(/<w:t(?:\s[^>]*)?>([^<]*)<\/w:t>|<(\/?\w+:\w+)/g),
    ([, words, tag = '']) =>
      words === undefined ? (separators[tag] ?? '') : decodeReferences(words),
  );
  return pieces.join('').replace(/\n\t/g, '\t').replace(/\t\n/g, '\n').trim();
}
