/*
 * Shows a preview next to the row under the mouse or, failing that, the selected one. The row's
 * kind makes the preview; this component finds the row's element and checks that the window has
 * space for it.
 */
import { useAtomValue } from 'jotai';
import { type RefObject, useLayoutEffect, useMemo, useState } from 'react';
import { ResultPreviewTooltip } from '#ui/features/results/entry.ts';
import { kindOf } from '../kinds/row-kinds.ts';
import { chatPreviewsAtom } from '../search/recent-chats.ts';
import type { Omnibox } from '../use-omnibox.ts';
import { rowId } from './result-listbox.tsx';

/** Beside the list, where there is no room for a preview within it. */
export function RowPreviewTooltip({ omnibox }: { omnibox: Omnibox }) {
  const { typeahead, surface, results, selection, hoveredIndex, listRef, listId } = omnibox;
  // `??` and not `||`, as the hovered index 0 is a real row.
  const result = results[hoveredIndex ?? selection.selectedIndex];
  const id = result && rowId(listId, result);
  const rowRef = useMemo(
    () => ({
      // Looked up at each read, because the list draws the element and may replace it. A new ref
      // object comes only with another id.
      get current() {
        return id ? document.getElementById(id) : null;
      },
    }),
    [id],
  );
  const hasRoom = useHasRoomBeside(listRef);
  const chats = useAtomValue(chatPreviewsAtom);
  if (!hasRoom) return null;
  return (
    <ResultPreviewTooltip
      typeaheadQuery={typeahead.text}
      row={result?.scoredResult}
      previewOf={(row) =>
        kindOf(row).preview?.(row, { text: typeahead.text, chats, isTooltip: true })
      }
      rowRef={rowRef}
      containerRef={listRef}
      isModalSurface={surface.isModal}
      onShown={typeahead.analytics.qepLogResultTooltipShown}
    />
  );
}

/** Pixels that a preview takes. Over the list it would hide what it is about. */
const previewWidth = 320;

function useHasRoomBeside(listRef: RefObject<HTMLElement | null>): boolean {
  const [hasRoom, setHasRoom] = useState(false);
  // A layout effect, so that the first measurement counts before the browser paints. In a window
  // 1120 wide, a list that ends at 780 leaves 340 and has room; one that ends at 820 leaves 300
  // and has not.
  useLayoutEffect(() => {
    const measure = () => {
      const list = listRef.current?.getBoundingClientRect();
      setHasRoom(list !== undefined && innerWidth - list.right >= previewWidth);
    };
    measure();
    addEventListener('resize', measure);
    return () => removeEventListener('resize', measure);
  }, [listRef]);
  return hasRoom;
}
