/** Marks in one paragraph that somebody may mean. */
const most = 1000;

/** Where a cell, an item or another paragraph begins, marks are looked for anew. */
const beginsAnew = /^\s*(?:$|[|>#+-]|\*\s|\d{1,9}[.)]\s)/;

/** Whether looking for the ends of all that is opened would hold the page for seconds. */
export function hasTooManyMarks(text: string): boolean {
  if (text.length <= most) return false;
  let fence: string | undefined;
  let count = 0;
  for (const line of text.split('\n')) {
    const [, mark] = /^\s*(`{3,}|~{3,})/.exec(line) ?? [];
    if (mark && (!fence || mark.startsWith(fence))) fence = fence ? undefined : mark;
    else if (!fence) {
      if (beginsAnew.test(line)) count = 0;
      count += line.match(/[[\]*_~<`]/g)?.length ?? 0;
      if (count > most) return true;
    }
  }
  return false;
}
