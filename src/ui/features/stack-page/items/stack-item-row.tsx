/*
 * Draws one item as a row of the list, at the height its index gives it. The row contains a single
 * grid cell with three parts: an icon, thumbnail or check box in front, the name and metadata in
 * the middle, and the buttons or the comment count at the end. Being pointed at or selected
 * changes the front, and being pointed at changes the end. A restriction or a temporary id takes
 * parts away, much as in the grid's card.
 */
import { memo, useId } from 'react';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { isHavlundFileLink, itemDisplayTitle } from '#stack-model/link-titles.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { TrackedDocumentChangeBadge } from '#ui/features/document-changes/entry.ts';
import { StackItemHoverCard } from '#ui/features/stack-sharing/entry.ts';
import { CommentCount } from './comment-count.tsx';
import { ItemActions, StackItemSelectCheckbox } from './item-controls.tsx';
import { ItemIcon } from './item-icon.tsx';
import { restrictionOf } from './item-kind.ts';
import { iconPlace, thumbnail } from './item-look.css.ts';
import { ItemMetadataRow } from './item-metadata-row.tsx';
import { ItemThumbnail } from './item-picture.tsx';
import * as styles from './stack-item-row.css.ts';
import { type ItemPlace, useItemElement } from './use-item-element.ts';

export interface StackItemRowProps extends ItemPlace {
  /** What is known of the item's link. */
  metadata: UrlMetadata | undefined;
}

/** An item in a list. */
export const StackItemRow = memo(function ItemRow({ metadata, ...place }: StackItemRowProps) {
  const { item, index, isSelected, joinsPrevious, joinsNext } = place;
  // The props are spread first, so the label, class and style written after them win over any of
  // the same name.
  const { isPointed, props } = useItemElement(place, 'row');
  const itemName = itemDisplayTitle(item);
  // Has to differ from row to row, as it is looked up in the whole document. The element that
  // bears it is also there while a skeleton stands in for the name.
  const textsId = useId();
  const restriction = restrictionOf(item);
  const isTemporary = isTemporaryId(item.api_file_id);
  // The box takes the place of the icon, so a selected row keeps showing it after the pointer has
  // left. A row with a temporary id keeps its icon even when pointed at.
  const showsBox = !isTemporary && (isPointed || isSelected);
  // Flags that are off become undefined, which leaves the attribute out. With false React would
  // write data-joins-previous="false", and the style's selector, which asks only whether the
  // attribute exists, would still match. At the end of the row the buttons replace the comment
  // count; a temporary item that isn't kept goes on showing the count under the pointer.
  return (
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: its role is among the properties
    <div
      {...props}
      // Without the names of all its buttons.
      aria-labelledby={textsId}
      data-testid={`stack-item-row-${index}`}
      aria-busy={(isTemporary && !item.is_kept) || undefined}
      data-joins-previous={joinsPrevious || undefined}
      data-joins-next={joinsNext || undefined}
      className={styles.row}
      style={inlineVars({ [styles.top]: `${index * styles.rowHeight}px` })}
    >
      {/* biome-ignore lint/a11y/useFocusableInteractive: the row has the keyboard */}
      {/* biome-ignore lint/a11y/useSemanticElements: rows at places of their own */}
      <div role="gridcell" className={styles.cell}>
        <StackItemHoverCard
          item={item}
          urlMetadata={metadata}
          isOff={!!restriction || isTemporary}
          placement="bottom-start"
        >
          <span className={showsBox ? iconPlace : thumbnail}>
            {showsBox ? (
              <StackItemSelectCheckbox item={item} isSelected={isSelected} isPointed={isPointed} />
            ) : // Pictures of web pages tell too little at this size.
            isHavlundFileLink(item.url ?? '') && !restriction ? (
              <ItemThumbnail item={item} metadata={metadata} layout="table" />
            ) : (
              <ItemIcon item={item} size={18} />
            )}
          </span>
        </StackItemHoverCard>
        <span id={textsId} className={styles.texts}>
          {itemName ? (
            <span className={styles.nameLine}>
              <span
                className={styles.name}
                data-is-restricted={restriction !== undefined || undefined}
                title={restriction}
                data-testid={isTemporary ? 'temp-stack-item-name' : undefined}
              >
                {itemName}
              </span>
              {!restriction && (
                <TrackedDocumentChangeBadge
                  documentKey={metadata?.uuid}
                  actionSurfaceComponent="stacks"
                />
              )}
            </span>
          ) : (
            <Skeleton.Box width={120} height={10} data-testid="temp-stack-item-skeleton" />
          )}
          {restriction ? null : <ItemMetadataRow item={item} />}
        </span>
        {isPointed && (!isTemporary || item.is_kept) ? (
          <span className={styles.actions}>
            <ItemActions item={item} isRestricted={restriction !== undefined} />
          </span>
        ) : (
          <CommentCount item={item} className={styles.comments} />
        )}
      </div>
    </div>
  );
});
