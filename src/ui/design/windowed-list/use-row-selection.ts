import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { chooseRow, noRangeStart, type RowKey } from './row-selection.ts';

export interface RowSelectionOptions {
  /** Of all rows that can be selected, in their order. */
  keys: readonly RowKey[];
  selected: ReadonlySet<RowKey> | undefined;
  onChange: ((selected: ReadonlySet<RowKey>) => void) | undefined;
}

/** Changes the selection that the owner of the list holds. */
export function useRowSelection({ keys, selected, onChange }: RowSelectionOptions) {
  const start = useRef(noRangeStart);
  const latest = useRef({ keys, selected, onChange });
  useLayoutEffect(() => {
    latest.current = { keys, selected, onChange };
  });

  const toggle = useCallback((key: RowKey, isRange: boolean) => {
    const { keys: all, selected: current, onChange: report } = latest.current;
    if (!current || !all.includes(key)) return;
    const next = chooseRow({ selected: current, keys: all, key, start: start.current, isRange });
    start.current = next.start;
    report?.(next.selected);
  }, []);

  return useMemo(
    () => ({
      toggle,
      /** From the row that the keyboard leaves, unless a range has begun before. */
      extend(from: RowKey, to: RowKey) {
        if (start.current.anchor === undefined) start.current = { anchor: from, lastRange: [] };
        toggle(to, true);
      },
      selectAll: () => latest.current.onChange?.(new Set(latest.current.keys)),
    }),
    [toggle],
  );
}
