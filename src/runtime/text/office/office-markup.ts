import { decodeReferences } from '../decode-references.ts';

/**
 * A part of an office file as most programs write it, so that patterns can read it. Others put values between single
 * quotes, and texts with "&" or "<" into blocks of their own.
 */
export function readOfficeMarkup(part: Uint8Array | undefined): string {
  if (!part) return '';
  const isWide = part[0] === 0xff && part[1] === 0xfe;
  const markup = new TextDecoder(isWide ? 'utf-16le' : 'utf-8').decode(part);
  const text = markup.includes('<!')
    ? markup.replace(/<!--[\s\S]*?-->|<!\[CDATA\[([\s\S]*?)\]\]>/g, (_, words = '') =>
        words.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;'),
      )
    : markup;
  // Formulas and texts have single quotes as well, "'May 2026'!A1".
  return /<[^<>"]*='/.test(text) ? text.replace(/<[^<>]*='[^<>]*>/g, quoteTwice) : text;
}

const quoteTwice = (tag: string) =>
  tag.replace(/="[^"]*"|='([^']*)'/g, (whole, value) =>
    value === undefined ? whole : `="${value.replaceAll('"', '&quot;')}"`,
  );

/** Large sheets are asked for the same few attributes a million times. */
const patterns = new Map<string, RegExp>();

/** The value of an attribute, "" when the tag has none of this name. */
export function attributeOf(tag: string, name: string): string {
  let pattern = patterns.get(name);
  if (!pattern) {
    pattern = new RegExp(`(?:^|\\s)${name}="([^"]*)"`);
    patterns.set(name, pattern);
  }
  return decodeReferences(pattern.exec(tag)?.[1] ?? '');
}

/** A moment as workbooks keep it, "2026-01-05T09:30:00.000Z", as a reader wants to see it: a day may have no hour. */
export function writeMoment(value: string): string {
  return value.replace(/T00:00:00.*$|(?:\.\d+)?Z?$/, '').replace('T', ' ');
}
