/*
 * Shows a floating bar as long as items of the current stack are selected, with their count, a few
 * pictures and buttons to remove them or clear the selection. The selection is a shared set of
 * ids; the items themselves, and their order, come from the stack. The outer component decides
 * whether there is a bar at all, and the inner one holds what should work only while it is
 * visible, such as ending the selection with Escape.
 */
import { monitorForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useAtomValue } from 'jotai';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FloatingBar } from '#ui/design/floating-bar/floating-bar.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useUrlMetadata } from '#ui/features/results/entry.ts';
import { selectedStackItemIdsAtom, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { ItemThumbnail } from './item-picture.tsx';
import * as styles from './stack-selection-bar.css.ts';
import { useDeleteStackItems } from './use-delete-stack-items.ts';
import { draggedItemsOf } from './use-item-drop.ts';
import { useItemSelection } from './use-item-selection.ts';

/** What can be done with the selected items. */
export function StackSelectionBar() {
  const selected = useAtomValue(selectedStackItemIdsAtom);
  // Undefined here means no items and so no bar. With three ids selected of which one has left the
  // stack, the bar counts two.
  const all = useCurrentStackItems();
  // A drag only hides the bar. The selection lives outside it, so the bar is back after the drop
  // if items are still selected.
  const isDragging = useIsDraggingItems();
  // Only what is there: somebody else may have removed some.
  const items =
    selected.size > 0 ? all?.filter(({ api_file_id = '' }) => selected.has(api_file_id)) : [];
  // The bar would take what is dropped below it.
  return items?.length && !isDragging ? <Bar items={items} /> : null;
}

const mostTiles = 5;

function Bar({ items }: { items: readonly DetailItem[] }) {
  const { t } = useTranslation();
  const { mayEdit, scroller } = useStackPage();
  const selection = useItemSelection();
  const { clear } = selection;
  // Takes the ids out of the selection before the cloud answers, which makes this bar go. The
  // removal runs on without it and selects them again if it is refused.
  const removeItems = useDeleteStackItems(selection);
  useEndOnEscape(clear);
  const ref = useRef<HTMLDivElement>(null);
  // The bar's buttons go with it: the keyboard returns to the items.
  useLayoutEffect(() => {
    // Kept for the cleanup, when the ref may already be empty. It has to be a layout effect: its
    // cleanup runs while the bar is still in the document, so the focused button can still be
    // found.
    const bar = ref.current;
    return () => {
      // If the focus is elsewhere it stays there.
      if (!bar?.contains(document.activeElement)) return;
      requestAnimationFrame(() =>
        scroller
          ?.querySelector<HTMLElement>('[data-item-id][tabindex="0"]')
          ?.focus({ preventScroll: true }),
      );
    };
  }, [scroller]);

  // The count covers all selected items but only the first five get a tile, which is hidden from
  // screen readers because the count says enough.
  return (
    <FloatingBar ref={ref} aria-label={t('items_selected_count', { count: items.length })}>
      <span role="status">{t('items_selected_count', { count: items.length })}</span>
      <span className={styles.tiles} aria-hidden="true">
        {items.slice(0, mostTiles).map((item, index) => (
          <Tile key={item.api_file_id} item={item} index={index} />
        ))}
      </span>
      <span className={styles.actions}>
        {mayEdit && (
          <Tooltip title={t('remove_from_stack')} openHoverDelay={400}>
            <IconButton
              variant="borderless"
              size="large"
              iconSize={18}
              aria-label={t('remove_from_stack')}
              onClick={() => removeItems(items.flatMap((item) => item.api_file_id ?? []))}
            >
              <UIIcon src={Trash} />
            </IconButton>
          </Tooltip>
        )}
        <IconButton
          variant="borderless"
          size="large"
          iconSize={18}
          aria-label={t('clear_selection')}
          onClick={clear}
        >
          <UIIcon src={Close} />
        </IconButton>
      </span>
    </FloatingBar>
  );
}

function useIsDraggingItems(): boolean {
  const [isDragging, setIsDragging] = useState(false);
  useEffect(
    () =>
      monitorForElements({
        // Other things that are dragged carry no item ids and leave the bar where it is.
        canMonitor: ({ source }) => draggedItemsOf(source.data).length > 0,
        onDragStart: () => setIsDragging(true),
        // The library also calls this when a drag is cancelled or ends outside any target, so the
        // bar doesn't stay hidden.
        onDrop: () => setIsDragging(false),
      }),
    [],
  );
  return isDragging;
}

/**
 * A component of its own, since each tile needs its own metadata hook. The 2 is the middle index
 * of five tiles, which turn by -6, -3, 0, 3 and 6 degrees; it has to change along with mostTiles.
 */
function Tile({ item, index }: { item: StackItem; index: number }) {
  const { data } = useUrlMetadata(item.url);
  return (
    <span className={styles.tile} style={inlineVars({ [styles.turn]: `${(index - 2) * 3}deg` })}>
      <ItemThumbnail item={item} metadata={data} layout="selection-bar" />
    </span>
  );
}
