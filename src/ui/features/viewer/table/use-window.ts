import { type RefObject, useLayoutEffect, useMemo, useState } from 'react';
import { rowHeight } from './table.css.ts';
import type { CellRange, TableFacts } from './table-source.ts';

/** Cells around those in view that are drawn, too. Fewer changes than scrolling brings make it smooth. */
const [rowStep, columnStep] = [16, 4];

/** Pixels. */
const widest = 320;
const narrowest = 48;
/** That of a digit: a number that isn't seen whole looks like another one. */
const letterWidth = 8.5;
const padding = 24;

/** Which part of a table can be seen, and where its columns begin. */
export function useWindow(
  viewport: RefObject<HTMLElement | null>,
  index: number,
  facts: TableFacts,
) {
  const offsets = useMemo(() => {
    let end = 0;
    const ends = facts.widths.map((letters) => {
      end += Math.min(widest, Math.max(narrowest, Math.round(letters * letterWidth) + padding));
      return end;
    });
    return [0, ...ends];
  }, [facts]);
  const [range, setRange] = useState<CellRange>();
  useLayoutEffect(() => {
    const element = viewport.current;
    if (!element) return;
    const follow = () => {
      const { scrollTop, scrollLeft, clientHeight, clientWidth } = element;
      const columnAt = (x: number) => {
        const next = offsets.findIndex((offset) => offset > x);
        return next < 0 ? offsets.length - 1 : next - 1;
      };
      const rows = around(
        scrollTop / rowHeight,
        (scrollTop + clientHeight) / rowHeight,
        rowStep,
        facts.rowCount,
      );
      const columns = around(
        columnAt(scrollLeft),
        columnAt(scrollLeft + clientWidth) + 1,
        columnStep,
        facts.widths.length,
      );
      setRange((last) =>
        last && `${last.rows} ${last.columns} ${last.table}` === `${rows} ${columns} ${index}`
          ? last
          : { table: index, rows, columns },
      );
    };
    follow();
    element.addEventListener('scroll', follow, { passive: true });
    const sizes = new ResizeObserver(follow);
    sizes.observe(element);
    return () => {
      element.removeEventListener('scroll', follow);
      sizes.disconnect();
    };
  }, [viewport, index, facts, offsets]);
  return { range, offsets };
}

function around(
  first: number,
  last: number,
  step: number,
  count: number,
): readonly [number, number] {
  const from = Math.floor(first / step) * step - step;
  const to = Math.ceil(last / step) * step + step;
  return [Math.max(0, from), Math.min(count, to)];
}
