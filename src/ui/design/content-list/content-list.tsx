/*
 * Draws links to documents in a card, with a button that shows the rest of them and hides them
 * again. The expanded state decides how many items are drawn, and that number also goes to
 * useShownItems, which watches the rows and reports those that come into view. The two sides meet
 * in the DOM: the rows carry their index and key as data attributes, and the hook reads them back
 * through the list's ref. Slim and default rows differ in what they draw inside the link but share
 * the label with its icon.
 */
import {
  type ComponentPropsWithRef,
  type CSSProperties,
  type MouseEvent,
  type ReactNode,
  useRef,
  useState,
} from 'react';
import { Button } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { IconTile } from '../icon-tile/icon-tile.tsx';
import { InlineList } from '../inline-list/inline-list.tsx';
import { LabelLayout } from '../label-layout/label-layout.tsx';
import { Text } from '../text/text.tsx';
import { type ContentItem, trackingKey } from './content-item.ts';
import * as styles from './content-list.css.ts';
import { useShownItems } from './use-shown-items.ts';

type RowEvent = MouseEvent<HTMLAnchorElement>;

export interface ContentListProps extends Omit<ComponentPropsWithRef<'div'>, 'children'> {
  items?: readonly ContentItem[] | undefined;
  /** "slim" for a list inside a text. */
  variant?: 'default' | 'slim';
  /** The rows come in one after another. */
  animate?: boolean;
  /**
   * Also decides about the button: it is there only when there are more items than this.
   */
  initialVisibleCount?: number;
  /** Labels of the button that shows the other rows and hides them again. */
  expandLabel?: ReactNode;
  collapseLabel?: ReactNode;
  /**
   * Gets the event first, so that a caller can prevent the navigation; the two mouse callbacks
   * below get it last.
   */
  onItemClick?: ((event: RowEvent, item: ContentItem, index: number) => void) | undefined;
  onItemMouseEnter?: ((item: ContentItem, index: number, event: RowEvent) => void) | undefined;
  onItemMouseLeave?: ((item: ContentItem, index: number, event: RowEvent) => void) | undefined;
  /** Called once for each row that comes into view. */
  onItemShown?: ((item: ContentItem, index: number) => void) | undefined;
  /**
   * Called on expanding, not on collapsing.
   */
  onClickExpand?: (() => void) | undefined;
}

/**
 * One shared array as the default. A new [] at each render would count as changed items and make
 * the effect in useShownItems run again each time.
 */
const noItems: readonly ContentItem[] = [];

/** Links to documents, the first few of them at first. */
export function ContentList({
  ref,
  items = noItems,
  variant = 'default',
  animate = false,
  initialVisibleCount = 5,
  expandLabel,
  collapseLabel,
  onItemClick,
  onItemMouseEnter,
  onItemMouseLeave,
  onItemShown,
  onClickExpand,
  className,
  ...others
}: ContentListProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  const listRef = useRef<HTMLDivElement>(null);
  // The caller's ref and the one used for watching the rows have to point to the same div.
  const mergedRef = useMergedRef(ref, listRef);
  // The slice starts at 0, so a row's index here is also its index in items, which useShownItems
  // relies on to find the item. With 6 items and the default of 5, the count goes from 5 to 6 on
  // expanding, and that change makes the hook watch the new row.
  const visibleItems = isExpanded ? items : items.slice(0, initialVisibleCount);
  useShownItems({ listRef, items, visibleCount: visibleItems.length, onItemShown });
  // Has to stay below the hooks, which must run in the same order at each render. With no items
  // there is no div either, so the ref is null and nothing is watched.
  if (items.length === 0) return null;

  function toggle() {
    setIsExpanded(!isExpanded);
    // isExpanded still has the value of this render, as setting the state doesn't change it here.
    // False therefore means that the list is just being opened.
    if (!isExpanded) onClickExpand?.();
  }

  const isSlim = variant === 'slim';
  // Both choices are components defined at module level. One created in here would be a new type
  // at each render, and React would mount the row contents anew.
  const Row = isSlim ? SlimRow : DefaultRow;
  return (
    <div
      {...others}
      ref={mergedRef}
      className={joinClasses(styles.card, isSlim && styles.slimCard, className)}
    >
      {visibleItems.map((item, index) => (
        <a
          key={trackingKey(item, index)}
          href={item.url}
          data-item-index={index}
          data-item-tracking-key={trackingKey(item, index)}
          onClick={(event) => onItemClick?.(event, item, index)}
          onMouseEnter={(event) => onItemMouseEnter?.(item, index, event)}
          onMouseLeave={(event) => onItemMouseLeave?.(item, index, event)}
          className={joinClasses(styles.row({ variant }), animate && !isSlim && styles.animatedRow)}
          style={animate && !isSlim ? turnOf(index) : undefined}
        >
          <Row item={item} />
        </a>
      ))}
      {items.length > initialVisibleCount && (
        <Button
          variant="borderless"
          size={isSlim ? 'small' : 'medium'}
          aria-expanded={isExpanded}
          onClick={toggle}
        >
          {isExpanded ? collapseLabel : expandLabel}
        </Button>
      )}
    </div>
  );
}
ContentList.displayName = 'ContentList';

/**
 * Title and metadata stand apart: the title takes the free width and is cut when it is too long,
 * while the metadata keeps its width at the end. ['Ada', 'Yesterday'] becomes "Ada · Yesterday".
 */
function SlimRow({ item }: { item: ContentItem }) {
  const metadata = metadataOf(item);
  return (
    <>
      <ItemLabel item={item}>
        <Text size="small" color="subtle" className={styles.oneLine}>
          {item.title}
        </Text>
      </ItemLabel>
      {metadata.length > 0 && (
        <Text size="small" color="subtle" className={styles.metadata}>
          {metadata.join(' · ')}
        </Text>
      )}
    </>
  );
}

/**
 * Here the metadata follows the title inside the label, each text as an item of its own with a
 * bullet between them, so no joined string is needed.
 */
function DefaultRow({ item }: { item: ContentItem }) {
  return (
    <ItemLabel item={item}>
      <InlineList size="medium" withDividers="bullet">
        <InlineList.Item>
          <Text size="large" color="standard" className={styles.oneLine}>
            {item.title}
          </Text>
        </InlineList.Item>
        {metadataOf(item).map((text, position) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same text may come twice
          <InlineList.Item key={position}>
            <Text size="small" color="subtle" className={styles.oneLine}>
              {text}
            </Text>
          </InlineList.Item>
        ))}
      </InlineList>
    </ItemLabel>
  );
}

/**
 * Built from spans because it sits inside a link, in a line of text where the list is slim.
 */
function ItemLabel({ item, children }: { item: ContentItem; children: ReactNode }) {
  return (
    <span className={styles.labelArea}>
      <LabelLayout
        tagName="span"
        verticalAlignment="center"
        accessoryGap="Micro XSmall"
        withStartAccessory={<IconTile size="medium" content={item.icon} />}
        withLabel={children}
      />
    </span>
  );
}

/**
 * Brings the three allowed forms to one: undefined gives [], 'Today' gives ['Today'], and an array
 * is returned as it is. The rows can then use length, join and map without asking.
 */
function metadataOf({ metadata = [] }: ContentItem): readonly string[] {
  return typeof metadata === 'string' ? [metadata] : metadata;
}

/**
 * CSSProperties doesn't list custom properties, hence the detour through a Record. React writes
 * such a value without adding px, so index 2 stays a plain 2 and the stylesheet can multiply it
 * into a delay of 80ms.
 */
function turnOf(index: number): CSSProperties {
  const style: Record<string, number> = { '--animate-index': index };
  return style;
}
