/** The words of markdown, where there is only room for a line or two of it. */
export function withoutMarkup(text: string): string {
  return text.replace(/^\s*(?:#{1,6}|[-*+>])\s+|\*\*|`/gm, '');
}
