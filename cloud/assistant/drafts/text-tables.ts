/** At least two lines with a tab within. Lists and what is only indented have theirs elsewhere. */
const tableLines = /(?:^(?!\s*(?:[-*+]|\d+[.)])\s)[^\n]*\S\t[^\n]*(?:\n|$)){2,}/gm;

/** Tables of Word files arrive as lines with a tab between their cells. Here they are tables again, in Markdown. */
export function restoreTables(text: string): string {
  return text.replace(tableLines, (lines) => {
    const rows = lines.trimEnd().split('\n').map(toCells);
    const width = Math.max(...rows.map(({ length }) => length));
    const toRow = (cells: readonly string[]) =>
      `|${Array.from({ length: width }, (_, index) => ` ${cells[index] ?? ''} |`).join('')}`;
    const [head = [], ...others] = rows;
    const rule = `|${' --- |'.repeat(width)}`;
    return `\n${[toRow(head), rule, ...others.map(toRow)].join('\n')}\n\n`;
  });
}

function toCells(line: string): string[] {
  return line.split('\t').map((cell) => cell.trim().replaceAll('|', '\\|'));
}
