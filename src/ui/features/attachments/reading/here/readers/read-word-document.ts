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
};

/** The paragraphs of a document of today's word processors; its tables as lines of cells. */
export function readWordDocument(archive: Uint8Array): string {
  const document = unpack(archive, /^word\/document\.xml$/)[documentPath];
  if (document === undefined) throw new AttachmentError('generic');
  // Text boxes stand there a second time, for programs that don't know them.
  const markup = document.replace(/<mc:Fallback>[\s\S]*?<\/mc:Fallback>/g, '');
  const pieces = Array.from(
    markup.matchAll(/<w:t(?:\s[^>]*)?>([^<]*)<\/w:t>|<(\/?\w+:\w+)/g),
    ([, words, tag = '']) =>
      words === undefined ? (separators[tag] ?? '') : decodeReferences(words),
  );
  return pieces.join('').replace(/\n\t/g, '\t').replace(/\t\n/g, '\n').trim();
}
