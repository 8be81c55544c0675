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
  const columns = widestByColumn(boxes);
  const found = boxes.map((box, index) => {
    const next = boxes[index + 1];
    return next ? separatorBetween(box, next, columns) : '\n';
  });
  separators.set(boxes, found);
  return found;
}

/** Chinese and Japanese go on in the next line without a blank. */
const withoutBlanks =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\u3000-\u303f\uff00-\uffef]/u;

function separatorBetween(
  a: DocTextBox,
  b: DocTextBox,
  columns: ReadonlyMap<number, number>,
): Separator {
  const [ax = 0, ay = 0, aWidth = 0, aHeight = 0] = a.r;
  const [bx = 0, by = 0, bWidth = 0] = b.r;
  const [before, after] = [readableText(a), readableText(b)];
  if (before.endsWith(softHyphen)) return '';
  const hasBlank = /\s$/.test(before) || /^\s/.test(after);
  const size = a.h ?? aHeight;
  const down = ay - by;
  if ((a.d ?? 0) !== (b.d ?? 0)) return '\n';
  const isSameLine = Math.abs(down) <= 0.8 * aHeight || Boolean(a.d);
  if (isSameLine) {
    const gap = Math.max(ax, bx) - Math.min(ax + aWidth, bx + bWidth);
    return !hasBlank && Math.abs(gap) > 0.3 * size ? ' ' : '';
  }
  const isOtherSize = Math.abs((b.h ?? 0) - (a.h ?? 0)) > 0.15 * size;
  // Above it, the next column begins: it goes on there, unless the last line was short.
  const endsParagraph =
    down > 0 ? down > 1.8 * size : aWidth < 0.9 * (columns.get(columnOf(a)) ?? 0);
  if (isOtherSize || endsParagraph) return '\n';
  const isDense = withoutBlanks.test(before.slice(-1)) && withoutBlanks.test(after.slice(0, 1));
  return hasBlank || isDense ? '' : ' ';
}

const columnOf = ({ r }: DocTextBox) => Math.round((r[0] ?? 0) / 4);

function widestByColumn(boxes: Boxes): Map<number, number> {
  const widest = new Map<number, number>();
  for (const box of boxes) {
    const column = columnOf(box);
    widest.set(column, Math.max(widest.get(column) ?? 0, box.r[2] ?? 0));
  }
  return widest;
}
