import { startTransition, useLayoutEffect, useState } from 'react';
import type { TableElements } from './framed-table-node.ts';

/** A stretch along one edge of the table, in pixels from the start of its frame. */
export interface Stretch {
  start: number;
  size: number;
}

export interface TableLayout {
  /** Counts from the left of the frame, which scrolls wide tables. */
  x: Stretch;
  y: Stretch;
  columns: readonly Stretch[];
  rows: readonly Stretch[];
}

/** Where the parts of a table are, also while it scrolls and while its cells grow. */
export function useTableLayout(elements: TableElements): TableLayout | undefined {
  const { table } = elements;
  const [layout, setLayout] = useState<TableLayout>();
  useLayoutEffect(() => {
    // The handles of a large table are many: what is written shows first.
    const measure = () => startTransition(() => setLayout(measureTable(elements)));
    const sizes = new ResizeObserver(measure);
    const observe = () => {
      sizes.disconnect();
      for (const element of [table, ...edgeCells(table)]) sizes.observe(element);
    };
    const structure = new MutationObserver(observe);
    structure.observe(table, { childList: true, subtree: true });
    observe();
    measure();
    const scroller = table.parentElement;
    scroller?.addEventListener('scroll', measure, { passive: true });
    return () => {
      sizes.disconnect();
      structure.disconnect();
      scroller?.removeEventListener('scroll', measure);
    };
  }, [elements, table]);
  return layout;
}

export function measureTable({ frame, table }: TableElements): TableLayout {
  const origin = frame.getBoundingClientRect();
  const along = (element: Element, axis: 'x' | 'y'): Stretch => {
    const box = element.getBoundingClientRect();
    return axis === 'x'
      ? { start: box.left - origin.left, size: box.width }
      : { start: box.top - origin.top, size: box.height };
  };
  return {
    x: along(table, 'x'),
    y: along(table, 'y'),
    columns: [...(table.rows[0]?.cells ?? [])].map((cell) => along(cell, 'x')),
    rows: [...table.rows].map((row) => along(row, 'y')),
  };
}

function edgeCells(table: HTMLTableElement): Element[] {
  const firstOfRows = [...table.rows].slice(1).flatMap(({ cells }) => cells[0] ?? []);
  return [...(table.rows[0]?.cells ?? []), ...firstOfRows];
}
