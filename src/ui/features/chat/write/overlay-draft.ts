/**
 * A draft that is written anew, as its reader sees it: what is written so far takes the place of what stood
 * there, and the rest waits for its turn. So the text neither collapses nor moves away from who is reading it.
 */
export function overlayDraft(before: string, written: string): string {
  if (written === before) return before;
  const [old, next] = [before, written].map((text) => text.trim().split(/\n{2,}/)) as [
    string[],
    string[],
  ];
  let place = 0;
  // The last one is still being written.
  for (const paragraph of next.slice(0, -1)) {
    const same = old.indexOf(paragraph, place);
    place = (same < 0 ? place : same) + 1;
  }
  return [...next, ...old.slice(place + 1)].join('\n\n');
}
