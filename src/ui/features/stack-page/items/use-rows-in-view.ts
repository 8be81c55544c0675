import { type RefObject, startTransition, useLayoutEffect, useRef, useState } from 'react';
import { useStackPage } from '../page/stack-page-context.ts';

export interface RowRange {
  start: number;
  /** The first row that isn't in the range. */
  end: number;
}

/** Pixels that are drawn beyond the edges, so that a turn of the wheel finds rows. */
const reserve = 480;
/**
 * Pixels of rows that come and go together. Most steps of scrolling draw nothing, and none draws so much
 * that it would be felt.
 */
const heightAtOnce = 200;

const none: RowRange = { start: 0, end: 0 };

/**
 * The rows of a list on the page that are in view or nearly. All are equally high, so nothing has to be
 * measured but the place of the list.
 */
export function useRowsInView(
  listRef: RefObject<HTMLElement | null>,
  { rowCount, rowHeight }: { rowCount: number; rowHeight: number },
): RowRange {
  const { scroller } = useStackPage();
  const [range, setRange] = useState(none);
  const drawn = useRef(none);
  /** The range that was asked for last: it may still be on its way. */
  const wanted = useRef(none);
  useLayoutEffect(() => {
    drawn.current = range;
  }, [range]);

  useLayoutEffect(() => {
    const list = listRef.current;
    if (!list || !scroller) return;
    const measure = () => {
      const top = scroller.getBoundingClientRect().top - list.getBoundingClientRect().top;
      const bottom = top + scroller.clientHeight;
      const rows = { rowCount, rowHeight };
      const next = rowsBetween(top - reserve, bottom + reserve, rows);
      const seen = rowsBetween(top, bottom, rows);
      const isBlank = seen.start < drawn.current.start || seen.end > drawn.current.end;
      // Most steps change nothing, and there is a list in each section.
      if (!isBlank && isSameRange(next, wanted.current)) return;
      wanted.current = next;
      const change = () => setRange((before) => (isSameRange(before, next) ? before : next));
      // What nobody sees yet may take a few frames.
      if (isBlank) change();
      else startTransition(change);
    };
    measure();
    scroller.addEventListener('scroll', measure, { passive: true });
    // Whatever changes above the list moves it.
    const sizes = new ResizeObserver(measure);
    sizes.observe(scroller);
    for (const content of scroller.children) sizes.observe(content);
    return () => {
      scroller.removeEventListener('scroll', measure);
      sizes.disconnect();
    };
  }, [listRef, scroller, rowCount, rowHeight]);

  return range;
}

function isSameRange(one: RowRange, other: RowRange): boolean {
  return one.start === other.start && one.end === other.end;
}

/** The rows that reach into a part of their list, given in pixels from its top. */
export function rowsBetween(
  top: number,
  bottom: number,
  { rowCount, rowHeight }: { rowCount: number; rowHeight: number },
): RowRange {
  const rowsAtOnce = Math.max(1, Math.floor(heightAtOnce / rowHeight));
  const first = Math.floor(top / rowHeight / rowsAtOnce) * rowsAtOnce;
  const last = Math.ceil(bottom / rowHeight / rowsAtOnce) * rowsAtOnce;
  const start = Math.min(Math.max(first, 0), rowCount);
  return { start, end: Math.max(start, Math.min(last, rowCount)) };
}
