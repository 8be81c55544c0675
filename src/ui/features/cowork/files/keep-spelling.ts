import { findChangedLines } from '#runtime/text/changed-lines.ts';

/**
 * The markdown editor ends each line in one way, and has one blank line between blocks and none at the end. In a
 * list or table that was edited it also has one sign for all items, and no alignment of columns. This gives an
 * edited text back what its file had there, so that only those lines change that were edited.
 */
export function keepSpelling(original: string, edited: string): string {
  const before = splitText(original);
  const after = splitText(edited);
  const lineEnd = usesWindowsLineEnds(original) ? '\r\n' : '\n';
  const isInCode = findCode(after.lines);
  const keys = {
    before: keysOf(before.lines, findCode(before.lines)),
    after: keysOf(after.lines, isInCode),
  };
  const origins = findOrigins(keys.before, keys.after);
  const models = findModels(keys, origins);
  const lastGap = before.lines.at(-1)?.gap;
  const lines = after.lines.map(({ text: written, gap }, index) => {
    const text = isInCode[index]
      ? written
      : spellLine(written, before.lines[models[index] ?? -1]?.text);
    if (index === after.lines.length - 1) return text + (lastGap ?? gap);
    const origin = origins[index];
    const known = origin === undefined ? undefined : before.lines[origin]?.gap;
    const isSamePlace = known !== undefined && origins[index + 1] === (origin ?? 0) + 1;
    const isSameKind = known !== undefined && countLineEnds(known) > 1 === countLineEnds(gap) > 1;
    // The editor parts a table before a row with fewer cells, such as one with a total.
    const isInTable = [index, index + 1].every((row) => isRow(after.lines[row]?.text));
    // Blank lines in code are a part of it.
    const isKept =
      isSamePlace &&
      (isSameKind || isInTable) &&
      (!isInCode[index] || countLineEnds(known) === countLineEnds(gap));
    return text + (isKept ? known : gap.replaceAll('\n', lineEnd));
  });
  return before.start + lines.join('');
}

/** As the editors know texts: without the sign at the begin by which some programs know the encoding. */
export function toEditorText(text: string): string {
  return text.replace(/^\uFEFF/, '').replaceAll('\r\n', '\n');
}

/** The same for plain texts, in which every blank line is the user's. */
export function keepLineEnds(original: string, edited: string): string {
  const mark = original.startsWith('\uFEFF') ? '\uFEFF' : '';
  return mark + (usesWindowsLineEnds(original) ? edited.replaceAll('\n', '\r\n') : edited);
}

interface Line {
  text: string;
  /** The blank lines that follow, up to the next one with a text. */
  gap: string;
}

function splitText(text: string): { start: string; lines: Line[] } {
  const [start = ''] = /^\uFEFF?(?:[^\S\n]*\n)*/.exec(text) ?? [];
  const found = text
    .slice(start.length)
    .matchAll(/([^\n]*?)(\r?\n(?:[^\S\n]*\n)*(?:[^\S\n]+$)?|$)/g);
  const lines = Array.from(found, ([, line = '', gap = '']) => ({ text: line, gap }));
  return { start, lines: lines.filter(({ text: line, gap }) => line || gap) };
}

/** For each new line the old one that it is, or that it stands in place of. */
function findOrigins(before: readonly string[], after: readonly string[]): (number | undefined)[] {
  const { removed, added } = findChangedLines(before, after);
  let place = 0;
  return after.map((_, index) => {
    if (added[index]) return removed[place] ? place++ : undefined;
    while (removed[place]) place += 1;
    return place++;
  });
}

/** Beyond so many lines in a row that were edited, they are taken one after the other. */
const mostCompared = 50;

/**
 * For each new line the old one by which it is spelled: the one that it was, or that is most like it. New ones go
 * by their neighbour.
 */
function findModels(
  keys: { before: readonly string[]; after: readonly string[] },
  origins: readonly (number | undefined)[],
): (number | undefined)[] {
  const isKnown = (index: number) => {
    const origin = origins[index];
    return origin !== undefined && keys.before[origin] === keys.after[index];
  };
  const models: (number | undefined)[] = [];
  for (let index = 0; index < keys.after.length; ) {
    if (isKnown(index)) {
      models.push(origins[index]);
      index += 1;
      continue;
    }
    let end = index;
    while (end < keys.after.length && !isKnown(end)) end += 1;
    const first = index === 0 ? 0 : (origins[index - 1] ?? -1) + 1;
    const last = origins[end] ?? keys.before.length;
    const isShort = last - first <= mostCompared && end - index <= mostCompared;
    for (; index < end; index += 1) {
      const key = keys.after[index] ?? '';
      const likest = isShort ? findLikest(key, keys.before, first, last) : origins[index];
      models.push(likest ?? models.at(-1) ?? (first < keys.before.length ? first : undefined));
    }
  }
  return models;
}

/** Undefined when less than half of the line is the same. */
function findLikest(
  key: string,
  others: readonly string[],
  first: number,
  end: number,
): number | undefined {
  let likest: number | undefined;
  let most = 0;
  for (let place = first; place < end; place += 1) {
    const other = others[place] ?? '';
    const shorter = Math.min(key.length, other.length);
    let same = 0;
    while (same < shorter && key[same] === other[same]) same += 1;
    let sameAtEnd = 0;
    while (same + sameAtEnd < shorter && key.at(-1 - sameAtEnd) === other.at(-1 - sameAtEnd)) {
      sameAtEnd += 1;
    }
    const share = (same + sameAtEnd) / Math.max(key.length, other.length);
    if (share >= 0.5 && share > most) [likest, most] = [place, share];
  }
  return likest;
}

const itemSign = /^(\s*)[-*+](?=\s)/;

/** What lines have in common that the editor takes for the same. In code, every sign counts. */
function keysOf(lines: readonly Line[], isInCode: readonly boolean[]): string[] {
  return lines.map(({ text }, index) => {
    if (isInCode[index]) return text;
    return itemSign.test(text) ? text.trim().replace(itemSign, '-') : (rowKeyOf(text) ?? text);
  });
}

const isRow = (text = '') => rowKeyOf(text) !== undefined;

/** The cells of a row; of the line below a header only how many there are. */
function rowKeyOf(text: string): string | undefined {
  if (!/^\|.+\|\s*$/.test(text)) return undefined;
  const row = text.trim().replace(/\s*(?<!\\)\|\s*/g, '|');
  return /^\|(?::?-+:?\|)+$/.test(row) ? row.replace(/:?-+:?/g, '-') : row;
}

/** In accounts, "- 5.00" must not become "+ 5.00" because somebody has edited the line above. */
function spellLine(text: string, known = ''): string {
  const key = rowKeyOf(text);
  if (key !== undefined && key === rowKeyOf(known)) return known;
  const [item] = itemSign.exec(known) ?? [];
  if (item) return text.replace(itemSign, `$1${item.trim()}`);
  // The editor knows no such numbers, and takes them for a text.
  return /^\s*\d+\)\s/.test(known) ? text.replace(/^(\s*\d+)\\\)/, '$1)') : text;
}

/** Whether the lines stand in a block of code that goes on after them. */
function findCode(lines: readonly Line[]): boolean[] {
  let isInCode = false;
  return lines.map(({ text }) => {
    if (/^\s*(```|~~~)/.test(text)) isInCode = !isInCode;
    return isInCode;
  });
}

function usesWindowsLineEnds(text: string): boolean {
  return /^[^\n]*\r\n/.test(text);
}

function countLineEnds(gap: string): number {
  return gap.split('\n').length - 1;
}
