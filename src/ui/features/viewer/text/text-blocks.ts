/** Some lines that are drawn together. */
export interface TextBlock {
  text: string;
  /** The number of its first line, from 1. */
  firstLine: number;
  lineCount: number;
  /** The block goes on with a line that began in the one before. */
  isContinued: boolean;
}

/** So few that drawing them while the user scrolls takes less than a frame. */
const linesInBlock = 60;
/** A line of megabytes, as machines write them, would hold up the page: it is drawn in pieces. */
const mostCharacters = 20_000;

/** Cuts a text so that only what is in view has to be drawn in full. */
export function splitIntoBlocks(text: string): TextBlock[] {
  const blocks: TextBlock[] = [];
  let firstLine = 1;
  for (let start = 0; start < text.length; ) {
    let [end, lineCount] = [start, 0];
    while (lineCount < linesInBlock && end < text.length) {
      const next = endOfLine(text, end);
      if (next - start > mostCharacters) break;
      [end, lineCount] = [next, lineCount + 1];
    }
    if (lineCount > 0) {
      blocks.push({ text: text.slice(start, end), firstLine, lineCount, isContinued: false });
    } else {
      [end, lineCount] = [endOfLine(text, start), 1];
      for (let from = start; from < end; ) {
        const to = endOfPiece(text, from, end);
        const isContinued = from > start;
        blocks.push({ text: text.slice(from, to), firstLine, lineCount, isContinued });
        from = to;
      }
    }
    firstLine += lineCount;
    start = end;
  }
  return blocks;
}

function endOfLine(text: string, start: number): number {
  const end = text.indexOf('\n', start);
  return end < 0 ? text.length : end + 1;
}

/** Not in the middle of a character that takes two places. */
function endOfPiece(text: string, start: number, end: number): number {
  const cut = start + mostCharacters;
  if (cut >= end) return end;
  const last = text.charCodeAt(cut - 1);
  return last >= 0xd800 && last < 0xdc00 ? cut - 1 : cut;
}
