import type { DocTextBox } from '../../queries/document-data.ts';
import { readableText } from './readable-text.ts';

/** Shows only at the end of a line, where a word goes on in the next one. */
export const softHyphen = '\u00ad';

/** What stands between two boxes in a text: nothing, a blank, or the end of a paragraph. */
export type Separator = '' | ' ' | '\n';

type Boxes = readonly DocTextBox[];

const separators = new WeakMap<Boxes, readonly Separator[]>();

/** What follows each box of a page. */
export function separatorsOf(boxes: Boxes): readonly Separator[] {
  const known = separators.get(boxes);
  if (known) return known;
  const lines = linesOf(boxes);
  const columns = widestByColumn(lines);
  const found = boxes.map((box, index) => {
    const [next, line, nextLine] = [boxes[index + 1], lines[index], lines[index + 1]];
    if (!next || !line || !nextLine) return '\n';
    return line === nextLine
      ? separatorWithin(box, next)
      : separatorBetween(box, next, { line, nextLine, widest: columns.get(columnOf(line)) ?? 0 });
  });
  separators.set(boxes, found);
  return found;
}

/** Chinese and Japanese go on in the next line without a blank. */
const withoutBlanks =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\u3000-\u303f\uff00-\uffef]/u;

/** What the boxes of a line go over. */
interface Line {
  left: number;
  right: number;
  /** It has gaps, as between the cells of a table. */
  isRow: boolean;
}

/** For each box that in which it stands. */
function linesOf(boxes: Boxes): Line[] {
  const lines: Line[] = [];
  for (const [index, box] of boxes.entries()) {
    const [x = 0, , width = 0] = box.r;
    const [before, line] = [boxes[index - 1], lines[index - 1]];
    if (before && line && isSameLine(before, box)) {
      line.isRow ||= isCellGap(before, box);
      line.left = Math.min(line.left, x);
      line.right = Math.max(line.right, x + width);
      lines.push(line);
    } else lines.push({ left: x, right: x + width, isRow: false });
  }
  return lines;
}

function isSameLine(a: DocTextBox, b: DocTextBox): boolean {
  if ((a.d ?? 0) !== (b.d ?? 0)) return false;
  const [, ay = 0, , height = 0] = a.r;
  return Boolean(a.d) || Math.abs(ay - (b.r[1] ?? 0)) <= 0.8 * height;
}

function gapBetween(
  { r: [ax = 0, , aWidth = 0] }: DocTextBox,
  { r: [bx = 0, , bWidth = 0] }: DocTextBox,
) {
  return Math.max(ax, bx) - Math.min(ax + aWidth, bx + bWidth);
}

const sizeOf = ({ h, r }: DocTextBox) => h ?? r[3] ?? 0;
const isCellGap = (a: DocTextBox, b: DocTextBox) => !a.d && gapBetween(a, b) > 1.5 * sizeOf(a);
const hasBlank = (a: DocTextBox, b: DocTextBox) =>
  /\s$/.test(readableText(a)) || /^\s/.test(readableText(b));

function separatorWithin(a: DocTextBox, b: DocTextBox): Separator {
  if (readableText(a).endsWith(softHyphen)) return '';
  return !hasBlank(a, b) && Math.abs(gapBetween(a, b)) > 0.3 * sizeOf(a) ? ' ' : '';
}

interface Lines {
  line: Line;
  nextLine: Line;
  /** The width of the widest line that begins where this one does. */
  widest: number;
}

function separatorBetween(a: DocTextBox, b: DocTextBox, lines: Lines): Separator {
  const { line, nextLine, widest } = lines;
  const [before, after] = [readableText(a), readableText(b)];
  if (before.endsWith(softHyphen)) return '';
  if ((a.d ?? 0) !== (b.d ?? 0) || Math.abs(sizeOf(b) - sizeOf(a)) > 0.15 * sizeOf(a)) return '\n';
  const down = (a.r[1] ?? 0) - (b.r[1] ?? 0);
  const free = widest - (line.right - line.left);
  // Above it, the next column begins: it goes on there, unless the last line was short.
  const endsParagraph =
    down > 0
      ? down > 1.8 * sizeOf(a) || line.isRow || nextLine.isRow || free > firstWordWidth(b)
      : free > 0.1 * widest;
  if (endsParagraph) return '\n';
  const isDense = withoutBlanks.test(before.slice(-1)) && withoutBlanks.test(after.slice(0, 1));
  return hasBlank(a, b) || isDense ? '' : ' ';
}

/** With the blanks around it. Where there is room for it in the line before, its author has ended that. */
function firstWordWidth(box: DocTextBox): number {
  const text = readableText(box).trim();
  const [word = ''] = /^\S+/.exec(text) ?? [];
  return ((box.r[2] ?? 0) * word.length) / Math.max(1, text.length) + sizeOf(box);
}

const columnOf = ({ left }: Line) => Math.round(left / 4);

/** How wide lines can be that begin at the same place. */
function widestByColumn(lines: readonly Line[]): Map<number, number> {
  const columns = Map.groupBy(new Set(lines), columnOf);
  return new Map(
    Array.from(columns, ([column, own]) => {
      const widths = own.map(({ left, right }) => right - left).sort((a, b) => b - a);
      const [widest = 0] = widths;
      // A title may go over several columns. Most lines of a text are about as wide as theirs.
      const usual = widths[Math.floor(widths.length / 8)] ?? 0;
      const alike = widths.filter((width) => width <= usual && width > 0.85 * usual);
      return [column, alike.length >= widths.length / 2 ? usual : widest];
    }),
  );
}
