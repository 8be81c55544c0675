import type { DocTextBox } from './paper.ts';

/**
 * Makes one box of what stands in one line and one font, in the order in which it is read. Files have a piece
 * for each word, or for each letter of Arabic, from left to right.
 */
export function joinToLines(pieces: readonly DocTextBox[]): DocTextBox[] {
  const lines: DocTextBox[][] = [];
  for (const piece of pieces) {
    // Between the cells of a table. One box over all of them would spread its letters evenly, away from where they are.
    if (!piece.t.trim() && widthOf(piece) > piece.h) continue;
    const line = lines.at(-1);
    const last = line?.at(-1);
    if (line && last && isBeside(last, piece)) line.push(piece);
    else lines.push([piece]);
  }
  return lines.flatMap((line) => joinAlike(toReadingOrder(line))).filter(({ t }) => t.trim());
}

/** Along the line, and as far from its baseline, for boxes that may be turned. */
function placeOf({ r: [x = 0, y = 0], d = 0 }: DocTextBox) {
  const [cos, sin] = [Math.cos(d), Math.sin(d)];
  return { along: x * cos + y * sin, across: y * cos - x * sin };
}

function isBeside(last: DocTextBox, next: DocTextBox): boolean {
  if (Math.abs((last.d ?? 0) - (next.d ?? 0)) > 0.01) return false;
  const [from, to] = [placeOf(last), placeOf(next)];
  const [left, right] = from.along <= to.along ? [last, next] : [next, last];
  const gap = placeOf(right).along - placeOf(left).along - widthOf(left);
  const size = Math.max(last.h, next.h);
  return Math.abs(from.across - to.across) < size * 0.1 && gap < size && gap > -size;
}

const widthOf = ({ r }: DocTextBox) => r[2] ?? 0;
const rightToLeft = /[\p{Script=Arabic}\p{Script=Hebrew}\p{Script=Syriac}\p{Script=Thaana}]/u;
const leftToRight = /[\p{L}\p{N}]/u;

function toReadingOrder(line: readonly DocTextBox[]): readonly DocTextBox[] {
  const isTurned = line.map(({ t }) => rightToLeft.test(t));
  if (!isTurned.includes(true)) return line;
  const shown = [...line].sort((a, b) => placeOf(a).along - placeOf(b).along);
  const turned = shown.filter(({ t }) => rightToLeft.test(t));
  const plain = shown.filter(({ t }) => !rightToLeft.test(t) && leftToRight.test(t));
  const length = (boxes: readonly DocTextBox[]) => boxes.reduce((sum, { t }) => sum + t.length, 0);
  return length(turned) >= length(plain)
    ? reverseRuns(shown.reverse(), ({ t }) => !rightToLeft.test(t) && leftToRight.test(t))
    : reverseRuns(shown, ({ t }) => rightToLeft.test(t));
}

/** Turns round what stands between the first and the last of each run; blanks and signs in it belong to it. */
function reverseRuns(
  boxes: readonly DocTextBox[],
  isOfRun: (box: DocTextBox) => boolean,
): DocTextBox[] {
  const result: DocTextBox[] = [];
  for (let start = 0; start < boxes.length; ) {
    let end = start;
    for (let next = start; next < boxes.length; next++) {
      const box = boxes[next] as DocTextBox;
      if (isOfRun(box)) end = next + 1;
      else if (next === start || leftToRight.test(box.t)) break;
    }
    if (end === start) result.push(boxes[start++] as DocTextBox);
    else {
      result.push(...boxes.slice(start, end).reverse());
      start = end;
    }
  }
  return result;
}

/** Blanks go with the word before them, whatever their font. */
function joinAlike(line: readonly DocTextBox[]): DocTextBox[] {
  const joined: DocTextBox[] = [];
  for (const box of line) {
    const last = joined.at(-1);
    if (last && (!box.t.trim() || (last.f === box.f && last.h === box.h))) {
      last.t += needsBlank(last, box) ? ` ${box.t}` : box.t;
      last.r = around(last, box);
    } else {
      joined.push({ ...box });
    }
  }
  return joined;
}

function needsBlank(last: DocTextBox, next: DocTextBox): boolean {
  if (/\s$/.test(last.t) || /^\s/.test(next.t)) return false;
  const [a, b] = [placeOf(last).along, placeOf(next).along];
  const gap = a <= b ? b - a - widthOf(last) : a - b - widthOf(next);
  return gap > last.h * 0.2;
}

function around(a: DocTextBox, b: DocTextBox): number[] {
  const [from, to] = [placeOf(a).along, placeOf(b).along];
  const first = from <= to ? a : b;
  const [x = 0, y = 0, , height = 0] = first.r;
  const end = Math.max(from + widthOf(a), to + widthOf(b));
  return [x, y, Math.round((end - Math.min(from, to)) * 100) / 100, height];
}
