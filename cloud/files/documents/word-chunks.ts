import { DOMParser } from '@xmldom/xmldom';
import { decodeText } from '#runtime/text/decode-text.ts';
import { readRichText } from '../../assistant/uploads/read-rich-text.ts';
import { readMailPage } from '../draw-mail.ts';

/** Stands around the place of a chunk in the list. No font has this sign. */
const sign = '\ue004';

/**
 * Programs on the web write Word files that hold no more than a page, which Word takes over when it opens them.
 *
 * @param find tells where the part of the file stands that the document calls by this id.
 * @param paths takes the places of all that are found.
 */
export const markChunks = (
  document: string,
  find: (id: string) => string | undefined,
  paths: string[],
) =>
  document.replace(
    /<w:altChunk\s[^>]*?r:id="([^"]*)"[^>]*?(?:\/>|>[\s\S]*?<\/w:altChunk>)/g,
    (_, id: string) => {
      const path = find(id);
      return path ? `<w:p><w:r><w:t>${sign}${paths.push(path) - 1}${sign}</w:t></w:r></w:p>` : '';
    },
  );

/** Puts the chunks into what was made of the document. */
export const writeChunks = (markup: string, chunks: readonly string[]) =>
  markup.replace(new RegExp(`<p>${sign}(\\d+)${sign}</p>`, 'g'), (_, place) => chunks[place] ?? '');

/** In the few elements that a document has, each with its end. */
export function readChunk(path: string, bytes: Uint8Array): string {
  if (/\.rtf$/i.test(path)) return toParagraphs(readRichText(bytes));
  if (/\.txt$/i.test(path)) return toParagraphs(decodeText(bytes));
  const page = /\.mht(?:ml)?$/i.test(path) ? readMailPage(bytes) : decodeText(bytes);
  return page
    .replace(
      /<!--[\s\S]*?-->|<[!?][^>]*>|<(head|style|script|title)(?:\s[^>]*)?>[\s\S]*?<\/\1>/gi,
      '',
    )
    .replace(/<\/?(?:img|hr|input)(?:\s[^>]*)?>/gi, '')
    .replace(/<(\/?)(?:div|section|article|address|blockquote|pre)(?:\s[^>]*)?>/gi, '<$1p>')
    .replace(/<(\/?)(?:del|strike)(?:\s[^>]*)?>/gi, '<$1s>')
    .replace(/<\/?[a-z]\w*/gi, (tag) => tag.toLowerCase())
    .replace(/\s+/g, ' ')
    .replace(/&(?!(?:amp|lt|gt|quot);)#?\w+;/g, readEntity);
}

const toMarkup = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

const toParagraphs = (text: string) =>
  text
    .split(/\r?\n/)
    .map((line) => `<p>${toMarkup(line)}</p>`)
    .join('');

function readEntity(entity: string): string {
  const page = new DOMParser({ onError: () => {} }).parseFromString(
    `<p>${entity}</p>`,
    'text/html',
  );
  return toMarkup(page.documentElement?.textContent ?? entity);
}
