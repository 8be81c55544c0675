import { readLine } from '#runtime/text/markdown/read-line.ts';
import { writeRaised } from '#runtime/text/write-raised.ts';

export interface PlainTextOptions {
  /** Otherwise all stands in one line, with points between the items of lists. */
  keepsLines?: boolean;
  /** The text is no answer: "[1]" is a part of it, and no mark of a source. */
  keepsBrackets?: boolean;
}

/** The words of markdown, where there is no room for its headings, lists and links. */
export function markdownToPlainText(
  markdown: string,
  { keepsLines = false, keepsBrackets = false }: PlainTextOptions = {},
): string {
  const lines: string[] = [];
  let isCode = false;
  for (const line of markdown.split('\n')) {
    if (/^\s*```/.test(line)) {
      isCode = !isCode;
    } else if (isCode) {
      lines.push(line);
    } else if (!drawnLine.test(line)) {
      const [signs = ''] = startSigns.exec(line) ?? [];
      const words = readWords(line.slice(signs.length), keepsBrackets);
      const [number] = /\d+\.\s+$/.exec(signs) ?? [];
      if (keepsLines) lines.push((number ?? '') + words);
      else lines.push(/[-*+.]\s/.test(signs) && lines.length > 0 ? `· ${words}` : words);
    }
  }
  if (keepsLines) return lines.join('\n').trim();
  return lines.join(' ').replace(/\s+/g, ' ').trim();
}

/** Below the first row of a table, or between two parts. */
const drawnLine = /^\s*(?:\|?(?:\s*:?-{3,}:?\s*\|)+\s*(?::?-{3,}:?\s*)?|([-*_])(?:\s*\1){2,}\s*)$/;
const startSigns = /^\s*(?:(?:>|#{1,6}(?=\s)|[-*+](?=\s)|\d+\.(?=\s))\s*)*(?:\[[ x]\]\s)?/i;

function readWords(line: string, keepsBrackets: boolean): string {
  const cells = /^\|.*\|\s*$/.test(line) ? line.replace(/(?<!\\)\|/g, ' ') : line;
  // Beginnings of texts may end within a link.
  const runs = readLine(cells.replace(/\[([^[\]]*)\]\([^()\s]*$/, '$1'));
  return runs
    .map(({ text, formats }, place) => {
      if (formats.has('code')) return text;
      const isRaised = formats.has('superscript');
      if (isRaised || formats.has('subscript')) return writeRaised(text, isRaised);
      // A picture is named, too.
      const words = runs[place + 1]?.link ? text.replace(/!$/, '') : text;
      // Or within a format, but not between factors.
      const whole = words.replace(/(?<![\w)\]*])\*{2,3}|\*{2,3}(?![\w([*])|~~|`+/g, '');
      return keepsBrackets ? whole : whole.replace(sourceMarks, '');
    })
    .join('');
}

const sourceMarks = /[ \t]*\[(?:\d+(?:, ?\d+)*|(?=[^\]]*\d)[\w:-]{6,64})\]/g;
