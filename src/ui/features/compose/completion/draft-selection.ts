import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { DraftSelection } from '#ui/features/editor/entry.ts';

/** The selection in the draft as it is now. Undefined when it is no longer there. */
export function findSelection(
  selection: DraftSelection | undefined,
  draft: string,
): DraftSelection | undefined {
  if (!selection || selection.draft === draft) return selection;
  const { before, selected, after } = selection;
  // What was written since stands before it or behind it: the text beside it tells which of several it is.
  const places = findAll(draft, selected).map((place) => {
    const end = place + selected.length;
    const beside =
      countSame(draft.slice(0, place), before, -1) + countSame(draft.slice(end), after, 1);
    return { place, end, beside };
  });
  const [found] = places.toSorted((one, other) => other.beside - one.beside);
  if (found) {
    return { draft, selected, before: draft.slice(0, found.place), after: draft.slice(found.end) };
  }
  // Whoever has written within it still means that part.
  const end = draft.length - after.length;
  const isWithin = before.length < end && draft.startsWith(before) && draft.endsWith(after);
  return isWithin ? { draft, selected: draft.slice(before.length, end), before, after } : undefined;
}

/**
 * The draft with another text where the selection was.
 *
 * @param draft as it is by now: another machine may have changed the rest.
 */
export function replaceSelection(selection: DraftSelection, text: string, draft: string): string {
  const { before, after } = selection;
  const isInRow = /(?:^|\n)\|[^\n]*$/.test(before);
  const written = text.trim();
  const next = isInRow ? written.replace(/(?<!\\)\|/g, '\\|').replaceAll(/\n+/g, '\\n') : written;
  const changed = before + next + after;
  return draft === selection.draft ? changed : mergeLines(selection.draft, changed, draft);
}

/**
 * What the assistant has made of a draft, with what was written there since: by another machine, or by a user who has
 * gone on to another page. Where both have changed a line, the assistant's words can be had again.
 *
 * @param asked the draft that the assistant got.
 */
export function joinAnswer(asked: string, answer: string, draft: string): string {
  if (draft === asked || !draft.trim()) return answer;
  return asked.trim() ? mergeLines(asked, draft, answer) : `${draft.trimEnd()}\n\n${answer}`;
}

function findAll(text: string, part: string): number[] {
  const found: number[] = [];
  if (!part) return found;
  for (let place = text.indexOf(part); place >= 0; place = text.indexOf(part, place + 1)) {
    found.push(place);
  }
  return found;
}

/** @param step -1 to count from the end. */
function countSame(one: string, other: string, step: 1 | -1): number {
  const most = Math.min(one.length, other.length);
  let count = 0;
  const at = (text: string) => text.at(step > 0 ? count : -1 - count);
  while (count < most && at(one) === at(other)) count += 1;
  return count;
}
