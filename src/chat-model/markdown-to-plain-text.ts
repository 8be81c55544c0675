/** The beginning of an answer as plain text: it is markdown, with marks of sources. */
export function markdownToPlainText(preview: string): string {
  return (
    preview
      // The line that opens a block of code also names its language.
      .replace(/^[^\S\n]*```.*$/gm, '')
      .replace(/\n\s*(?:[-*+]|\d+\.)\s+/g, ' · ')
      // Pictures are named, too.
      .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
      .replace(/\[[^[\]\s]{1,64}\]|[*_`~]{2,3}|`|(?<=^|\s)(?:[-*+]|#{1,6}|>|\d+\.)(?=\s)/g, '')
      // Within a word they are part of a name.
      .replace(/(?<![\p{L}\p{N}])([*_])(?=\S)([^*_\n]+?)(?<=\S)\1(?![\p{L}\p{N}])/gu, '$2')
      .replace(/\s+/g, ' ')
      .trim()
  );
}
