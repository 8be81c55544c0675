/** Letters beside a place by which it is found again, the surest first. */
const contextLengths = [60, 30, 15, 8, 4];

/**
 * Where a place of a text is after others have changed the text: in the same sentence, however much has come or
 * gone before it. What stood there may be gone; then it is where that was.
 */
export function findSamePlace(before: string, place: number, after: string): number {
  const start = countSame(before, after);
  const end = countSameEnd(before, after, start);
  if (place <= start) return place;
  if (place >= before.length - end) return after.length - (before.length - place);
  for (const length of contextLengths) {
    const [left, right] = [
      before.slice(Math.max(0, place - length), place),
      before.slice(place, place + length),
    ];
    const found = [
      ...findAll(after, left + right).map((index) => index + left.length),
      ...findAll(after, left).map((index) => index + left.length),
      ...findAll(after, right),
    ];
    const [nearest] = found.toSorted(
      (one, other) => Math.abs(one - place) - Math.abs(other - place),
    );
    if (nearest !== undefined) return nearest;
  }
  return after.length - end;
}

/** The end of what has changed, where who takes a step back goes on. */
export function findChangeEnd(before: string, after: string): number {
  return after.length - countSameEnd(before, after, countSame(before, after));
}

function countSame(one: string, other: string): number {
  let count = 0;
  while (count < Math.min(one.length, other.length) && one[count] === other[count]) count += 1;
  return count;
}

/** @param start letters that are the same at the beginning: they don't count twice. */
function countSameEnd(one: string, other: string, start: number): number {
  const most = Math.min(one.length, other.length) - start;
  let count = 0;
  while (count < most && one.at(-1 - count) === other.at(-1 - count)) count += 1;
  return count;
}

function findAll(text: string, part: string): number[] {
  const found: number[] = [];
  if (!part.trim()) return found;
  for (let index = text.indexOf(part); index >= 0; index = text.indexOf(part, index + 1)) {
    found.push(index);
  }
  return found;
}
