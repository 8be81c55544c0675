/*
 * Shows a floating bar while items are selected, with their number, a few tilted tiles and buttons
 * to remove them or clear the selection. The selected ids are matched against the stack's current
 * items, and the bar works on those matches. Removal passes through a question that gets the
 * comments, then the item guard, and only then clears the selection and calls removeItems. While
 * items are dragged the bar draws nothing but stays mounted, so it can return after the drop.
 */
import { monitorForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FloatingBar } from '#ui/design/floating-bar/floating-bar.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useUrlMetadata } from '#ui/features/results/entry.ts';
import { selectedStackItemIdsAtom, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { askBeforeRemoval } from '../comments/ask-before-removal.tsx';
import { useComments } from '../comments/comments-context.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useItemGuard } from '../sections/use-item-guard.ts';
import { ItemIcon } from './item-icon.tsx';
import { ItemImage, useItemPicture } from './item-picture.tsx';
import * as styles from './selection-bar.css.ts';
import { draggedItemsOf } from './use-item-drop.ts';
import { useItemOperations } from './use-item-operations.ts';
import { useEndOnEscape, useItemSelection } from './use-item-selection.ts';

/** What can be done with the selected items. */
export function SelectionBar() {
  // Bar is a component of its own so that its hooks, among them the one for Escape and the drag
  // monitor, exist only while something is selected.
  return useAtomValue(selectedStackItemIdsAtom).size > 0 ? <Bar /> : null;
}

/**
 * Limits the tiles only: the count and the removal cover all selected items.
 */
const mostTiles = 5;

function Bar() {
  const { t } = useTranslation();
  const { shareId, mayEdit } = useStackPage();
  const { removeItems } = useItemOperations();
  const comments = useComments();
  const guard = useItemGuard();
  const { selected, select, clear } = useItemSelection(shareId);
  useEndOnEscape(clear);
  const items = useCurrentStackItems()?.filter(({ api_file_id = '' }) => selected.has(api_file_id));
  // Has to stand above the early return, since React needs the same hooks in each render. It is
  // also what notices the end of the drag while nothing is drawn.
  const isDragging = useIsDraggingItems();
  // It would take what is dropped below it.
  if (!items?.length || isDragging) return null;

  /** Only what is there: somebody else may have removed some. */
  async function removeSelected(ids: readonly string[]) {
    // The selection goes before the result is known. If removeItems gives a falsy result, selected
    // still holds the set from the render in which the button was clicked, and that is selected
    // again.
    clear();
    if (await removeItems(ids)) {
      showSnackbar({ title: t('items_deleted_count', { count: ids.length }) });
    } else select(selected);
  }

  return (
    <FloatingBar aria-label={t('items_selected_count', { count: items.length })}>
      <span role="status">{t('items_selected_count', { count: items.length })}</span>
      <span className={styles.tiles} aria-hidden="true">
        {items.slice(0, mostTiles).map((item, index) => (
          <Tile key={item.api_file_id} item={item} index={index} />
        ))}
      </span>
      <span className={styles.actions}>
        {mayEdit && (
          <Tooltip title={t('remove_from_stack')} openHoverDelay={400} ariaDescription="">
            <IconButton
              variant="borderless"
              size="large"
              iconSize={18}
              aria-label={t('remove_from_stack')}
              onClick={() => {
                // Taken once at the click, so that the question, the guard and the removal all
                // deal with the same ids, even if the selection changes in between. Items without
                // an id are left out.
                const ids = items.flatMap((item) => item.api_file_id ?? []);
                askBeforeRemoval(ids, comments, () =>
                  guard.forItems(ids, 'remove', () => void removeSelected(ids)),
                );
              }}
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

/**
 * True from the start of a drag that carries stack items until it ends. monitorForElements returns
 * its own cleanup, which the effect passes on to React.
 */
function useIsDraggingItems(): boolean {
  const [isDragging, setIsDragging] = useState(false);
  useEffect(
    () =>
      monitorForElements({
        // Other drags on the page carry no stack items and leave the bar in place.
        canMonitor: ({ source }) => draggedItemsOf(source.data).length > 0,
        onDragStart: () => setIsDragging(true),
        // Is called for a cancelled drag as well, so the bar also comes back when nothing was
        // moved.
        onDrop: () => setIsDragging(false),
      }),
    [],
  );
  return isDragging;
}

function Tile({ item, index }: { item: StackItem; index: number }) {
  const { data } = useUrlMetadata(item.url);
  // The turn is even around the third tile: five tiles stand at -6, -3, 0, 3 and 6 degrees. A
  // different mostTiles would need another middle than 2.
  return (
    <span className={styles.tile} style={inlineVars({ [styles.turn]: `${(index - 2) * 3}deg` })}>
      <ItemIcon item={item} size={18} />
      <ItemImage picture={useItemPicture(data)} />
    </span>
  );
}
