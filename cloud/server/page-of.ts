import { checkArgument } from '../cloud-error.ts';

/** So many entries from where the cursor of the page before points, and the next cursor: '' at the end. */
export function pageOf<Entry>(
  all: readonly Entry[],
  cursor: string | undefined,
  length: number,
): { page: Entry[]; next: string } {
  const start = Number(cursor || 0);
  checkArgument(Number.isInteger(start) && start >= 0, 'The cursor is not from here');
  const end = start + length;
  return { page: all.slice(start, end), next: end < all.length ? String(end) : '' };
}
