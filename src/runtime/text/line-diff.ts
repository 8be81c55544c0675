import { findChangedLines } from './changed-lines.ts';

export interface DiffLine {
  /** A separator stands for lines that are left out. */
  type: 'added' | 'removed' | 'unchanged' | 'separator';
  /** Without its line break. */
  text: string;
  /** From 1. Absent for added lines and separators. */
  oldLineNumber?: number;
  /** From 1. Absent for removed lines and separators. */
  newLineNumber?: number;
}

export interface LineDiff {
  lines: DiffLine[];
  hasDifferences: boolean;
}

/** What was removed stands before what came in its place. Line breaks of another kind are no difference. */
export function computeLineDiff(oldText: string, newText: string): LineDiff {
  const oldLines = splitLines(oldText);
  const newLines = splitLines(newText);
  const { removed, added } = findChangedLines(oldLines, newLines);
  const lines: DiffLine[] = [];
  let oldIndex = 0;
  let newIndex = 0;
  let hasDifferences = false;
  while (oldIndex < oldLines.length || newIndex < newLines.length) {
    if (removed[oldIndex]) {
      const text = oldLines[oldIndex] ?? '';
      oldIndex += 1;
      lines.push({ type: 'removed', text, oldLineNumber: oldIndex });
      hasDifferences = true;
    } else if (added[newIndex]) {
      const text = newLines[newIndex] ?? '';
      newIndex += 1;
      lines.push({ type: 'added', text, newLineNumber: newIndex });
      hasDifferences = true;
    } else {
      const text = newLines[newIndex] ?? '';
      oldIndex += 1;
      newIndex += 1;
      lines.push({
        type: 'unchanged',
        text,
        oldLineNumber: oldIndex,
        newLineNumber: newIndex,
      });
    }
  }
  return { lines, hasDifferences };
}

/** Leaves only so many unchanged lines around each change, and a separator for each run of others. */
export function collapseUnchangedLines(lines: readonly DiffLine[], context: number): DiffLine[] {
  const isShown = new Uint8Array(lines.length);
  for (const [index, { type }] of lines.entries()) {
    if (type === 'added' || type === 'removed') {
      isShown.fill(1, Math.max(0, index - context), index + context + 1);
    }
  }
  return lines.flatMap((line, index) => {
    if (isShown[index]) return line;
    const isFirst = index === 0 || isShown[index - 1];
    return isFirst ? { type: 'separator', text: '' } : [];
  });
}

function splitLines(text: string): string[] {
  const lines = text.split(/\r\n|\r|\n/);
  if (lines.at(-1) === '') lines.pop();
  return lines;
}
