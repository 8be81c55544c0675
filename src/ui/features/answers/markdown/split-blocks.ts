/**
 * Cuts markdown where one part ends for good, so that only the last part of a growing answer is read
 * anew. Parts that could belong together, such as the items of a list, stay together.
 */
export function splitMarkdownBlocks(text: string): string[] {
  const blocks: string[] = [];
  let start = 0;
  let fence: string | undefined;
  let isAfterBlank = false;
  let isList = false;
  for (const { 0: line, index } of text.matchAll(/.*(?:\n|$)/g)) {
    if (!line) break;
    if (fence) {
      if (line.trimStart().startsWith(fence) && !line.trim().replaceAll(fence[0] ?? '', '')) {
        fence = undefined;
      }
      isAfterBlank = false;
      continue;
    }
    if (!line.trim()) {
      isAfterBlank = true;
      continue;
    }
    const isItem = /^ {0,3}(?:[-*+]|\d{1,9}[.)])\s/.test(line);
    const continues = /^(?: {2,}|\t)/.test(line) || (isList && isItem);
    if (isAfterBlank && !continues && index > start) {
      blocks.push(text.slice(start, index));
      start = index;
      isList = false;
    }
    isList ||= isItem;
    isAfterBlank = false;
    fence = /^\s*(`{3,}|~{3,})/.exec(line)?.[1];
  }
  if (start < text.length) blocks.push(text.slice(start));
  // A definition serves links before and after it, and a footnote stands at the end of the text.
  return /^ {0,3}\[[^\]]+\]:/m.test(text) ? [text] : blocks;
}
