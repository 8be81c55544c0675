/*
 * Adds to ActionTileLayout the state behind the tooltip: whether the tile is hovered or focused,
 * and whether its label is cut. ActionLabel reports the cut through onTruncateChange and is told
 * through showTooltip when both hold. The size, from the prop or else from the context, decides
 * which slots are passed on.
 */
import { type FocusEvent, type PointerEvent, useContext, useState } from 'react';
import { useMediaQuery } from '../breakpoints/media-queries.ts';
import { ActionLabel, type ActionLabelProps } from './action-label.tsx';
import { ActionTileContext } from './action-tile-context.ts';
import { ActionTileLayout, type ActionTileLayoutProps } from './action-tile-layout.tsx';

export interface ActionTileProps extends Omit<ActionTileLayoutProps, 'endAccessoryLayout'> {
  /** Null: floating for a mouse, and in the line where only fingers point. */
  endAccessoryLayout?: ActionTileLayoutProps['endAccessoryLayout'] | null;
  /**
   * The omitted props are set by the tile itself.
   */
  withLabelProps?: Omit<ActionLabelProps, 'children' | 'showTooltip' | 'verticallyCenter'>;
  /** Shows a label that is cut in a tooltip, while the tile is hovered or has the keyboard. */
  shouldShowTooltip?: boolean;
  verticallyCenter?: boolean;
}

/** A tile that suggests an action. */
export function ActionTile({
  size: ownSize,
  withLabel,
  withLabelProps,
  withSubtext,
  withEndAccessory,
  endAccessoryLayout = 'floating',
  shouldShowTooltip = true,
  verticallyCenter = false,
  onPointerEnter,
  onPointerLeave,
  onFocus,
  onBlur,
  ...others
}: ActionTileProps) {
  const surrounding = useContext(ActionTileContext);
  const size = ownSize ?? surrounding.size;
  const isSmall = size === 'small';
  // Pointer and focus share this flag, so the latest event of either decides.
  const [isHovered, setIsHovered] = useState(false);
  const [isTruncated, setIsTruncated] = useState(false);
  // These two count only for an explicit null, since a missing endAccessoryLayout has become
  // 'floating' by its default. Coarse without fine gives 'inline', any other pair 'floating'.
  const isFine = useMediaQuery('(pointer: fine)');
  const isCoarse = useMediaQuery('(pointer: coarse)');

  return (
    <ActionTileLayout
      {...others}
      data-is-hovered={isHovered}
      size={size}
      withLabel={
        <ActionLabel
          {...withLabelProps}
          verticallyCenter={verticallyCenter}
          showTooltip={shouldShowTooltip && isHovered && isTruncated}
          onTruncateChange={(isCut) => {
            // This handler stands after the spread and replaces the caller's, which therefore has
            // to be called here.
            withLabelProps?.onTruncateChange?.(isCut);
            setIsTruncated(isCut);
          }}
        >
          {withLabel}
        </ActionLabel>
      }
      withSubtext={isSmall ? undefined : withSubtext}
      withEndAccessory={isSmall ? undefined : withEndAccessory}
      endAccessoryLayout={endAccessoryLayout ?? (isCoarse && !isFine ? 'inline' : 'floating')}
      onPointerEnter={(event: PointerEvent<HTMLSpanElement>) => {
        onPointerEnter?.(event);
        setIsHovered(true);
      }}
      onPointerLeave={(event: PointerEvent<HTMLSpanElement>) => {
        onPointerLeave?.(event);
        setIsHovered(false);
      }}
      onFocus={(event: FocusEvent<HTMLSpanElement>) => {
        onFocus?.(event);
        setIsHovered(true);
      }}
      onBlur={(event: FocusEvent<HTMLSpanElement>) => {
        onBlur?.(event);
        // Blur bubbles in React, so this also runs when the focus moves between elements inside.
        // relatedTarget is what gets the focus next: within the tile the hover stays, and null,
        // which no element contains, ends it.
        if (!event.currentTarget.contains(event.relatedTarget)) setIsHovered(false);
      }}
    />
  );
}
ActionTile.displayName = 'ActionTile';
