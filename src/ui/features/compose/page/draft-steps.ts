/** A draft as it grows: what stays, what is written now, and what stays after it. */
export interface DraftSteps {
  before: string;
  /** The new words, each with the spaces around it. */
  written: readonly string[];
  after: string;
}

/** Only the paragraphs that have changed are written again. */
export function toDraftSteps(from: string, to: string): DraftSteps {
  const [old, next] = [from, to].map((text) => text.split(/(?<=\n\n)/)) as [string[], string[]];
  let start = 0;
  while (start < Math.min(old.length, next.length) && old[start] === next[start]) start += 1;
  const most = Math.min(old.length, next.length) - start;
  let end = 0;
  while (end < most && old.at(-1 - end) === next.at(-1 - end)) end += 1;
  return {
    before: next.slice(0, start).join(''),
    written:
      next
        .slice(start, next.length - end)
        .join('')
        .match(/\s*\S+\s*?/g) ?? [],
    after: end > 0 ? `\n\n${next.slice(next.length - end).join('')}` : '',
  };
}

/** @param count of words. */
export function takeSteps({ before, written, after }: DraftSteps, count: number): string {
  return `${before}${written.slice(0, count).join('')}${after}`;
}
