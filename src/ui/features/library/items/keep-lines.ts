/** Markdown joins the lines of a paragraph. In letters each stands for itself. */
export function keepLines(markdown: string): string {
  return markdown.replace(/(\S)\n(?=\S)/g, '$1  \n');
}
