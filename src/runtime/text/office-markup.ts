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
