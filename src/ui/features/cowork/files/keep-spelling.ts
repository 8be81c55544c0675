import { findChangedLines } from '#runtime/text/changed-lines.ts';

/**
 * The markdown editor ends each line in one way, and has one blank line between blocks and none at the end.
 * This gives an edited text back what its file had there, so that only those lines change that were edited.
 */
export function keepSpelling(original: string, edited: string): string {
  const before = splitText(original);
  const after = splitText(edited);
  const lineEnd = usesWindowsLineEnds(original) ? '\r\n' : '\n';
  const origins = findOrigins(before.lines, after.lines);
  const lastGap = before.lines.at(-1)?.gap;
  const isInCode = findCode(after.lines);
  const lines = after.lines.map(({ text, gap }, index) => {
    if (index === after.lines.length - 1) return text + (lastGap ?? gap);
    const origin = origins[index];
    const known = origin === undefined ? undefined : before.lines[origin]?.gap;
    const isSamePlace = known !== undefined && origins[index + 1] === (origin ?? 0) + 1;
    const isSameKind = known !== undefined && countLineEnds(known) > 1 === countLineEnds(gap) > 1;
    // Blank lines in code are a part of it.
    const isKept =
      isSamePlace &&
      isSameKind &&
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
function findOrigins(before: readonly Line[], after: readonly Line[]): (number | undefined)[] {
  const textOf = ({ text }: Line) => text;
  const { removed, added } = findChangedLines(before.map(textOf), after.map(textOf));
  let place = 0;
  return after.map((_, index) => {
    if (added[index]) return removed[place] ? place++ : undefined;
    while (removed[place]) place += 1;
    return place++;
  });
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
