import { extensionOf } from './media-types.ts';

/**
 * Documents that are written in the browser are kept as the HTML that an editor makes of them: elements without
 * looks, and no signs written by name but these.
 */
const signs: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&nbsp;': ' ',
};

export const isWebDocument = (name: string) => extensionOf(name) === 'scrivo';

export function drawWebDocument(html: string): string {
  return `<!doctype html><meta charset="utf-8"><style>${look}</style>${html}`;
}

const look =
  'body{max-width:720px;margin:32px auto;padding:0 24px;font:15px/1.5 sans-serif;overflow-wrap:anywhere}table{border-collapse:collapse}th,td{padding:4px 8px;border:1px solid #bbb;text-align:start;vertical-align:top}pre{white-space:pre-wrap}';

/** What it says, for who looks for words in it. */
export function textOfWebDocument(html: string): string {
  return html
    .replace(/<li\b[^>]*>/gi, '\n- ')
    .replace(/<(?:br|tr)\b[^>]*>/gi, '\n')
    .replace(/<\/t[dh]>/gi, ' ')
    .replace(/<\/(?:p|h\d|pre|blockquote|table|ul|ol)>/gi, '\n\n')
    .replace(/<\/?[a-z!][^>]*>/gi, '')
    .replace(/&(?:amp|lt|gt|nbsp);/g, (sign) => signs[sign] ?? sign)
    .replace(/ +$/gm, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
