import { decodeReferences } from '#runtime/text/decode-references.ts';

/** Tags that stand within words and sentences. All others part them. */
const inlineTags =
  'a|abbr|b|big|cite|code|em|font|i|ins|kbd|mark|q|s|small|span|strong|sub|sup|tt|u|var|wbr';
const partingTags = new RegExp(`<(?!/?(?:${inlineTags})\\b)[^<>]*>`, 'gi');

/** In office documents a word may consist of several pieces, and only these part text. */
const partingElements =
  /<(?:\/(?:w:p|a:p|text:p|text:h|si)|w:tab|w:br|a:br|text:s|text:tab|text:line-break)\b[^<>]*>/g;

/** The words of a web page. */
export function readPageText(markup: string): string {
  const invisible = [
    [/<script\b/gi, /<\/script\s*>/gi],
    [/<style\b/gi, /<\/style\s*>/gi],
    [/<!--/g, /-->/g],
  ] as const;
  const visible = invisible.reduce((text, [start, end]) => withoutParts(text, start, end), markup);
  return decode(visible.replaceAll(partingTags, ' '));
}

/** The words of a part of an office document. */
export function readOfficeText(markup: string): string {
  return decode(markup.replaceAll(partingElements, ' '));
}

function decode(markup: string): string {
  return decodeReferences(markup.replaceAll(/<[^<>]*>/g, ''));
}

/** A pattern for all of it would take for ever where many parts begin and none ends. */
function withoutParts(text: string, start: RegExp, end: RegExp): string {
  const kept: string[] = [];
  let position = 0;
  while (position < text.length) {
    start.lastIndex = position;
    const from = start.exec(text)?.index ?? text.length;
    kept.push(text.slice(position, from));
    end.lastIndex = from;
    position = end.exec(text) ? end.lastIndex : text.length;
  }
  return kept.join(' ');
}
