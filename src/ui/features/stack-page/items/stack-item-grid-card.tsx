/*
 * Draws one item as a card, with a picture above and the name and metadata below. The place goes
 * through useItemElement, which gives the element's properties and tells whether the pointer is on
 * it; the picture's ratio decides how wide the card gets. Two conditions steer the rest. A
 * restricted item shows its icon in place of a picture and has no metadata row. An item with a
 * temporary id has no preview, check box or hover card, and gets its menu only once it is kept.
 */
import { memo } from 'react';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { StackItemHoverCard } from '#ui/features/stack-sharing/entry.ts';
import { CommentCount } from './comment-count.tsx';
import { ItemActions, StackItemSelectCheckbox } from './item-controls.tsx';
import { ItemIcon } from './item-icon.tsx';
import { restrictionOf } from './item-kind.ts';
import { ItemMetadataRow } from './item-metadata-row.tsx';
import { StackItemPreviewImage, useItemPicture } from './item-picture.tsx';
import * as styles from './stack-item-grid-card.css.ts';
import { type ItemPlace, useItemElement } from './use-item-element.ts';

/**
 * The card is memoized and these are compared one by one, by identity: a metadata object made anew
 * with each render would draw the card again each time.
 */
export interface StackItemGridCardProps extends ItemPlace {
  /** What is known of the item's link. */
  metadata: UrlMetadata | undefined;
  /** Cards of a row that isn't full keep about their own width. */
  isRowFull: boolean;
  /** All cards of the page are equally wide: there is no room for more than two. */
  isNarrow: boolean;
}

/** An item in a grid: what it looks like, and its name. */
export const StackItemGridCard = memo(function ItemCard({
  metadata,
  isRowFull,
  isNarrow,
  ...place
}: StackItemGridCardProps) {
  const { item, isSelected } = place;
  const { isPointed, props } = useItemElement(place, 'gridcell');
  const picture = useItemPicture(item, metadata, 'grid');
  const itemName = itemDisplayTitle(item);
  const restriction = restrictionOf(item);
  // Until such an item is kept the card is marked as busy. Once it is, the mark goes and the menu
  // becomes available, though the id is still temporary.
  const isTemporary = isTemporaryId(item.api_file_id);
  const ratio = isNarrow ? 1 : picture.ratio;
  // A ratio of 1.6 gives 280px and one of 0.8 gives 140px.
  const ownWidth = isNarrow
    ? `calc(50% - ${styles.cardGap / 2}px)`
    : `${Math.round(ratio * 175)}px`;
  // In a full row the cards may grow until it is filled. Elsewhere the limit holds them back: a
  // single card with a ratio of 1.6 stays at 280px instead of stretching over the whole row.
  const widest = isRowFull ? 'none' : ownWidth;
  // The paper with the name is drawn for any item that isn't restricted, and the preview image
  // comes after it, so the paper is what remains to be seen when there is no image.
  return (
    <div
      {...props}
      aria-busy={(isTemporary && !item.is_kept) || undefined}
      className={styles.card}
      style={inlineVars({
        [styles.share]: String(ratio),
        [styles.widest]: widest,
      })}
    >
      <StackItemHoverCard item={item} urlMetadata={metadata} isOff={!!restriction || isTemporary}>
        <div className={styles.picture} title={restriction}>
          {restriction ? (
            <ItemIcon item={item} size={32} />
          ) : (
            <div className={styles.paper} aria-hidden="true">
              {itemName}
            </div>
          )}
          {!restriction && !isTemporary && <StackItemPreviewImage picture={picture} />}
          {!isTemporary && (isPointed || isSelected) && (
            <span className={styles.check}>
              <StackItemSelectCheckbox item={item} isSelected={isSelected} isPointed={isPointed} />
            </span>
          )}
          <CommentCount item={item} className={styles.comments} />
          {(!isTemporary || item.is_kept) && isPointed && (
            <span className={styles.menu}>
              <ItemActions item={item} isRestricted={restriction !== undefined} isCompact />
            </span>
          )}
        </div>
      </StackItemHoverCard>
      <div className={styles.foot}>
        <span className={styles.name}>
          <ItemIcon item={item} size={14} />
          {itemName ? (
            <span className={styles.nameText} title={itemName}>
              {itemName}
            </span>
          ) : (
            <Skeleton.Box width={120} height={10} />
          )}
        </span>
        {!restriction && <ItemMetadataRow item={item} isNarrow />}
      </div>
    </div>
  );
});
