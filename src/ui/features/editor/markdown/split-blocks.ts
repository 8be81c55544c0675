/** The parts of a markdown text that mean the same alone as between the others. */
export function splitBlocks(markdown: string): string[] {
  const blocks: string[] = [];
  let lines: string[] = [];
  /** The signs that have begun a block of code, until it ends. */
  let fence = '';
  const endBlock = () => {
    if (lines.length === 0) return;
    const block = lines.join('\n');
    const last = blocks.at(-1);
    // Blank lines between its items don't end a list.
    if (last !== undefined && listStart.test(last) && listPart.test(block)) {
      blocks[blocks.length - 1] = `${last}\n\n${block}`;
    } else {
      blocks.push(block);
    }
    lines = [];
  };
  for (const line of markdown.split('\n')) {
    if (!fence && !line.trim()) {
      endBlock();
      continue;
    }
    lines.push(line);
    fence = followFence(fence, line);
  }
  endBlock();
  return blocks;
}

const fencePattern = /^[ \t]*(`{3,}|~{3,})(.*)$/;

/** The signs that have begun a block of code which is still open behind the line; "" when there is none. */
export function followFence(fence: string, line: string): string {
  const [, signs = '', rest = ''] = fencePattern.exec(line) ?? [];
  if (fence) return signs.startsWith(fence) && !rest.trim() ? '' : fence;
  return rest.includes('```') ? '' : signs;
}

const listStart = /^\s*(?:[-*+]|\d+\.)\s/;
/** An item, or what is indented below one. */
const listPart = /^(?:\s+\S|\s*(?:[-*+]|\d+\.)\s)/;
