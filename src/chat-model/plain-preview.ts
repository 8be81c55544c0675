/** The beginning of an answer as plain text: it is markdown, with marks of sources. */
export function toPlainPreview(preview: string): string {
  return preview
    .replace(/\n\s*(?:[-*+]|\d+\.)\s+/g, ' · ')
    .replace(/\[[^[\]\s]{1,64}\](?!\()|[*_`~]{2,3}|`|(?<=^|\s)(?:[-*+]|#{1,6}|>|\d+\.)(?=\s)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/\s+/g, ' ')
    .trim();
}
