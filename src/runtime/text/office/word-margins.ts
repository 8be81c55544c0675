import { attributeOf } from './office-markup.ts';

/**
 * Puts the letterhead above a text and what stands at the foot of its pages below it: addresses, accounts and numbers
 * of files often stand nowhere else.
 *
 * @param read gives the part of the file that the document calls by this id, "" when there is none.
 */
export function withMargins(document: string, read: (id: string) => string): string {
  const sections = document.match(/<w:sectPr[\s>][\s\S]*?<\/w:sectPr>/g) ?? [];
  const find = (kind: 'header' | 'footer') => {
    for (const section of sections) {
      const references = section.match(new RegExp(`<w:${kind}Reference\\s[^>]*>`, 'g')) ?? [];
      // Letters have another head on their first page than on those that follow.
      for (const page of /<w:titlePg[^>]*>/.test(section) ? ['first', 'default'] : ['default']) {
        const reference = references.find((tag) => attributeOf(tag, 'w:type') === page);
        const block = reference && toBlock(read(attributeOf(reference, 'r:id')));
        if (block) return block;
      }
    }
    return '';
  };
  const [head, foot] = [find('header'), find('footer')];
  return document
    .replace(/<w:body>/, (start) => start + head)
    .replace(/<\/w:body>/, (end) => foot + end);
}

/** As a part of the text; "" when it says nothing. */
function toBlock(markup: string): string {
  const found = /<w:(?:hdr|ftr)(\s[^>]*)>([\s\S]*)<\/w:(?:hdr|ftr)>/.exec(markup);
  if (!found) return '';
  const [, names = '', content = ''] = found;
  const words = content
    // What they name is known only in the part that they come from.
    .replace(/\sr:(?:id|embed|link)="[^"]*"/g, '')
    .replace(/<w:p(?:\s[^>]*)?>[\s\S]*?<\/w:p>/g, withoutPageNumber);
  return wordsOf(words) && `<w:sdt${names}><w:sdtContent>${words}</w:sdtContent></w:sdt>`;
}

const pageNumber =
  /<w:instrText[^>]*>\s*(?:PAGE|NUMPAGES|SECTIONPAGES)\b[\s\S]*?w:fldCharType="end"|<w:fldSimple\s[^>]*w:instr="\s*(?:PAGE|NUMPAGES|SECTIONPAGES)\b[\s\S]*?<\/w:fldSimple>/g;

/** Those of the file are others than ours. */
function withoutPageNumber(paragraph: string): string {
  const rest = paragraph.replace(pageNumber, withoutWords);
  // "Page 1 of 3" says nothing more.
  const isAlone = rest !== paragraph && (wordsOf(rest).match(/[\p{L}\p{N}]+/gu) ?? []).length < 3;
  return isAlone ? withoutWords(rest) : rest;
}

const text = /<w:t(?:\s[^>]*)?>([^<]*)<\/w:t>/g;
const withoutWords = (markup: string) => markup.replace(text, '');
const wordsOf = (markup: string) =>
  Array.from(markup.matchAll(text), ([, words = '']) => words)
    .join(' ')
    .trim();
