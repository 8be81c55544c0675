/**
 * How the text of a cell stands in the one line that markdown gives a row. A line break is written as "\n",
 * which makes a pipe, a backslash before an "n" and the signs of a break ambiguous: those are escaped, so
 * that a cell comes back whole. Whatever else other programs write in cells is understood too.
 */

/** @param markdown of the cell's content. */
export function encodeCellText(markdown: string): string {
  return markdown
    .replace(/&(?=(?:nbsp|amp|lt|gt|quot|#39|#92);)/gi, '&amp;')
    .replace(/<(?=br\s*\/?>)/gi, '&lt;')
    .replace(/\\+(?=[n|\n])/g, (run) => (run.length % 2 ? `${run.slice(1)}&#92;` : run))
    .replaceAll('|', '\\|')
    .replaceAll('\n', '\\n');
}

/** Gives markdown. */
export function decodeCellText(text: string): string {
  return text
    .replace(
      /\\\\|\\n|\\\||<br\s*\/?>|&(nbsp|amp|lt|gt|quot|#39|#92);/gi,
      (match, entity?: string) => {
        if (entity) return characters[entity.toLowerCase()] ?? match;
        if (match.startsWith('<')) return '  \n';
        if (match === '\\n') return '\n';
        // A pair of backslashes belongs to the markdown, and so does a capital "N" after one.
        return match === '\\|' ? '|' : match;
      },
    )
    .trim();
}

const characters: Readonly<Record<string, string>> = {
  nbsp: ' ',
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  '#39': "'",
  '#92': '\\',
};

export interface WrittenCell {
  /** In markdown. */
  content: string;
  /** In pixels. */
  width?: number;
}

const rowPattern = /^\|(.+)\|\s?$/;
/** Behind an even number of backslashes: others make it a part of the text. */
const separatingPipe = /(?<=(?<!\\)(?:\\\\)*)\|/;
const widthPattern = /^\s*\{w=(\d+(?:\.\d+)?)\}/;

/** Undefined when the line isn't a row of a table. */
export function readRow(line: string): WrittenCell[] | undefined {
  return rowPattern.exec(line)?.[1]?.split(separatingPipe).map(readCell);
}

function readCell(text: string): WrittenCell {
  const [prefix = '', digits] = widthPattern.exec(text) ?? [];
  const width = Number(digits);
  return {
    content: decodeCellText(text.slice(prefix.length)),
    ...(width > 0 && { width }),
  };
}
