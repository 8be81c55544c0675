/*
 * Lays out a tile: start accessory, label column, end accessory and hover accessory, in that order
 * within one span. The size is settled first, then handed down through three contexts to the
 * label, to icon tiles and to inline lists, so that the parts needn't be given it one by one.
 * Hiding and showing the accessories is left to the stylesheet; no hover state is kept here.
 */
import { type ComponentPropsWithRef, type ReactNode, useContext, useMemo } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { TileSizeContext } from '../icon-tile/tile-size.ts';
import { InlineListContext } from '../inline-list/inline-list-context.ts';
import { ActionLabel, ActionSubText } from './action-label.tsx';
import * as styles from './action-tile.css.ts';
import { ActionTileContext, type ActionTileSize } from './action-tile-context.ts';

/**
 * Children are left out because the content comes in through the "with" props.
 */
export interface ActionTileLayoutProps extends Omit<ComponentPropsWithRef<'span'>, 'children'> {
  /**
   * Without it the size of the surrounding tile is taken, or "medium" outside of any tile.
   */
  size?: ActionTileSize | undefined;
  withLabel?: ReactNode;
  withSubtext?: ReactNode;
  withStartAccessory?: ReactNode;
  /** "floating" lies over the end of the label while the tile is hovered. */
  withEndAccessory?: ReactNode;
  /**
   * An inline accessory takes up room beside the label and isn't hidden at rest.
   */
  endAccessoryLayout?: 'floating' | 'inline';
  /**
   * Makes a difference only to a floating accessory.
   */
  shouldAlwaysShowEndAccessory?: boolean;
  /** Shown while the tile is hovered or has the keyboard. */
  withHoverAccessory?: ReactNode;
  isFullWidth?: boolean;
}

/**
 * Kept outside the component so that the context gets the same object on each render.
 */
const listSettings = { size: 'small', withDividers: 'blank' } as const;

/** A rounded tile with a label and what belongs to it. Put it into a button or a link. */
export function ActionTileLayout({
  size: ownSize,
  withLabel,
  withSubtext,
  withStartAccessory,
  withEndAccessory,
  endAccessoryLayout = 'floating',
  shouldAlwaysShowEndAccessory = false,
  withHoverAccessory,
  isFullWidth = false,
  className,
  ...others
}: ActionTileLayoutProps) {
  const surrounding = useContext(ActionTileContext);
  const size = ownSize ?? surrounding.size;
  // Makes the label bold, to set it off from the line below.
  const hasSubText = Boolean(withSubtext);
  // A new object on each render would make all readers of the context render again, even with size
  // and subtext unchanged.
  const context = useMemo(() => ({ size, hasSubText }), [size, hasSubText]);
  // Without an accessory there is no inline end, whatever the layout says, and the tile keeps its
  // padding on that side.
  const hasInlineEnd = Boolean(withEndAccessory) && endAccessoryLayout === 'inline';
  return (
    <span
      {...others}
      className={joinClasses(
        'tvm-ActionTileLayout',
        `tvm-ActionTileLayout--${size}`,
        Boolean(withEndAccessory) && 'tvm-ActionTileLayout--withEndAccessory',
        hasInlineEnd && 'tvm-ActionTileLayout--withInlineEndAccessory',
        isFullWidth && 'tvm-ActionTileLayout--isFullWidth',
        styles.tile({
          size,
          isFullWidth,
          hasStartAccessory: Boolean(withStartAccessory),
          hasInlineEnd,
        }),
        className,
      )}
    >
      <ActionTileContext value={context}>
        <TileSizeContext value={size}>
          <InlineListContext value={listSettings}>
            {withStartAccessory && (
              <span className={styles.startAccessory}>{withStartAccessory}</span>
            )}
            <span className={styles.labels}>
              {withLabel}
              {withSubtext}
            </span>
            {withEndAccessory && (
              <span
                className={styles.endAccessory({
                  layout: endAccessoryLayout,
                  isAlwaysShown: shouldAlwaysShowEndAccessory,
                })}
              >
                {withEndAccessory}
              </span>
            )}
            {withHoverAccessory && (
              <span className={styles.hoverAccessory}>{withHoverAccessory}</span>
            )}
          </InlineListContext>
        </TileSizeContext>
      </ActionTileContext>
    </span>
  );
}
ActionTileLayout.displayName = 'ActionTileLayout';
// Lets callers write the parts as members of the layout, with a single import.
ActionTileLayout.ActionLabel = ActionLabel;
ActionTileLayout.SubText = ActionSubText;
