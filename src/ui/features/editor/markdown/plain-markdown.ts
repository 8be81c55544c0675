import { isTableRowDivider } from '@lexical/markdown';

/** Others don't know the widths of columns, nor "\n" in a cell, and no table without a line below its first row. */
export function toPlainMarkdown(markdown: string): string {
  const lines = markdown.split('\n');
  let isCode = false;
  return lines
    .flatMap((line, place) => {
      if (/^\s*```/.test(line)) isCode = !isCode;
      if (isCode || !isRow(line)) return line;
      // Further rows of a header are rows like all others.
      if (isTableRowDivider(line) && isRow(lines[place - 1]) && isRow(lines[place - 2])) return [];
      const row = line
        .replace(/((?:^|[^\\])\|\s*)\{w=\d+(?:\.\d+)?\}/g, '$1')
        .replace(/(?<=(?<!\\)(?:\\\\)*)\\n/g, '<br>');
      const isFirst = !isRow(lines[place - 1]) && !isTableRowDivider(lines[place + 1] ?? '');
      const countCells = row.match(/(?<=(?<!\\)(?:\\\\)*)\|/g)?.length ?? 2;
      return isFirst ? [row, `|${' --- |'.repeat(countCells - 1)}`] : row;
    })
    .join('\n');
}

function isRow(line = ''): boolean {
  return /^\|.*\|\s?$/.test(line);
}
