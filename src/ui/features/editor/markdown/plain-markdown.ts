/** Others don't know the widths of columns. */
export function toPlainMarkdown(markdown: string): string {
  return markdown.replace(/^\|.*\|\s?$/gm, (row) =>
    row.replace(/((?:^|[^\\])\|\s*)\{w=\d+(?:\.\d+)?\}/g, '$1'),
  );
}
