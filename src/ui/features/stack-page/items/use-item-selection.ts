/*
 * Binds the page to the atoms that hold which items are selected, where a range starts and which
 * items the last range took in. React reads the selected ids through a subscription, while toggle
 * and read go straight to the jotai store, so a handler kept from an earlier render still sees the
 * current state. Each change goes through select, which writes the three atoms together.
 */
import { useAtom, useSetAtom, useStore } from 'jotai';
import { useCallback, useMemo } from 'react';
import { chooseRow } from '#ui/design/windowed-list/row-selection.ts';
import {
  lastRangeSelectionAtom,
  selectedStackItemIdsAtom,
  selectionAnchorItemIdAtom,
} from '#ui/features/stacks/entry.ts';

const nothing: ReadonlySet<string> = new Set();

export type ItemSelection = ReturnType<typeof useItemSelection>;

/** The selected items of the page's stack. */
export function useItemSelection() {
  const store = useStore();
  const [selected, setSelected] = useAtom(selectedStackItemIdsAtom);
  const setAnchor = useSetAtom(selectionAnchorItemIdAtom);
  const setLastRange = useSetAtom(lastRangeSelectionAtom);

  // Leaving out the anchor or the last range resets it, so that a later range can't grow from a
  // selection that is gone.
  const select = useCallback(
    (ids: ReadonlySet<string>, anchor?: string, lastRange = nothing) => {
      setSelected(ids);
      setAnchor(anchor);
      setLastRange(lastRange);
    },
    [setSelected, setAnchor, setLastRange],
  );
  const clear = useCallback(() => select(nothing), [select]);

  return useMemo(
    () => ({
      selected,
      select,
      clear,
      /** The selection as it is now, for handlers that outlive a drawing. */
      read: () => store.get(selectedStackItemIdsAtom),
      /**
       * With `isRange` everything from the item chosen before.
       *
       * @param order of all items as they are shown.
       */
      toggle(key: string, isRange: boolean, order: readonly string[], rangeStart?: string) {
        // The remembered anchor comes first; rangeStart counts only while there is none.
        const start = {
          anchor: store.get(selectionAnchorItemIdAtom) ?? rangeStart,
          lastRange: [...store.get(lastRangeSelectionAtom)],
        };
        const current = store.get(selectedStackItemIdsAtom);
        const next = chooseRow({ selected: current, keys: order, key, start, isRange });
        select(next.selected, next.start.anchor, new Set(next.start.lastRange));
      },
    }),
    [store, selected, select, clear],
  );
}

/**
 * A click on a label around the box gives false, as the target itself has to be the input.
 */
export function isCheckbox(target: EventTarget): boolean {
  return target instanceof HTMLInputElement && target.type === 'checkbox';
}
