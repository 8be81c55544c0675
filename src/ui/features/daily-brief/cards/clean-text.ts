/** Cards are plain text, and language models like to mark theirs: emphasis, links and sources go. */
export function cleanBriefText(text: string): string {
  return text
    .replace(/!?\[([^[\]]*)\]\([^()\s]*\)/g, '$1')
    .replace(/[ \t]*\[\d+(?:, ?\d+)*\]/g, '')
    .replace(/^\s*(?:#{1,6}|[-*+>])\s+/gm, '')
    .replace(/\*\*|__|`/g, '')
    .replace(/\s+/g, ' ')
    .trim();
}
