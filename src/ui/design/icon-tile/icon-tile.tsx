/*
 * Chooses the element that a tile is and puts the base component, which draws the surface, inside
 * it. Props about looks go to the base; the rest, with the `ref` and the click handler, go to the
 * element around it. The size comes from the prop or else from the context, and the radius that
 * follows from it is given to both, so that a focus ring on the wrapper has the same corners as
 * the tile.
 */
import { createElement, type MouseEventHandler, type Ref } from 'react';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { atoms } from '../tokens/atoms.ts';
import * as styles from './icon-tile.css.ts';
import { IconTileBadge } from './icon-tile-badge.tsx';
import { IconTileBase, type IconTileBaseProps } from './icon-tile-base.tsx';
import { type TileSize, useTileSize } from './tile-size.ts';

/**
 * Leaves out what is worked out here: `isInteractive` follows from `href` and `onClick`, and the
 * two sticker props are filled from `withBadge` and `overrideAlwaysBadge`.
 */
export interface IconTileProps
  extends Omit<
    IconTileBaseProps,
    'ref' | 'onClick' | 'isInteractive' | 'withSticker' | '_dangerouslyAlwaysShowSticker'
  > {
  /**
   * The element is a span, a button or a link, depending on the props. The intersection lets a
   * callback ref written for one of them fit; at run time it gets just one of the three.
   */
  ref?: Ref<HTMLElement & HTMLButtonElement & HTMLAnchorElement> | undefined;
  /** Makes it a button. */
  onClick?: MouseEventHandler<HTMLElement> | undefined;
  /** Makes it a link. */
  href?: string | undefined;
  /** An `IconTile.Badge`. */
  withBadge?: IconTileBaseProps['withSticker'];
  /** Shows the badge on small tiles too. */
  overrideAlwaysBadge?: boolean;
  /**
   * For the outer element, while `className` goes to the tile inside.
   */
  wrapperClassName?: string | undefined;
}

/** A square or round tile around an icon, an emoji or a small picture. */
export function IconTile({
  ref,
  size: ownSize,
  role = 'presentation',
  onClick,
  href,
  withBadge,
  overrideAlwaysBadge = false,
  shapeVariant = 'square',
  content,
  hasBackground,
  backgroundColor,
  over,
  hasBorder,
  textColor,
  hasThumbnail,
  shouldConstrainContent,
  layoutInnerDimension,
  contentElementProps,
  className,
  wrapperClassName,
  ...others
}: IconTileProps) {
  const size = useTileSize(ownSize);
  // An empty `href` still makes a link, since the test is against undefined. The last lines of the
  // function must test it in the same way.
  const isInteractive = href !== undefined || onClick !== undefined;
  const borderRadius = shapeVariant === 'circle' ? 'Circular' : cornerOf(size);
  // `onClick` is shared by all forms, so a tile with both `href` and `onClick` is a link that also
  // runs the handler.
  const wrapper = {
    ...others,
    ref,
    onClick,
    className: joinClasses(
      'tvm-IconTile-wrapper',
      styles.wrapper({ isInteractive }),
      atoms({ borderRadius }),
      wrapperClassName,
    ),
  };
  const tile = (
    <IconTileBase
      size={size}
      isInteractive={isInteractive}
      content={content}
      withSticker={withBadge}
      _dangerouslyAlwaysShowSticker={overrideAlwaysBadge}
      hasBackground={hasBackground}
      backgroundColor={backgroundColor}
      over={over}
      hasBorder={hasBorder}
      textColor={textColor}
      shapeVariant={shapeVariant}
      hasThumbnail={hasThumbnail}
      shouldConstrainContent={shouldConstrainContent}
      layoutInnerDimension={layoutInnerDimension}
      contentElementProps={contentElementProps}
      className={joinClasses(atoms({ borderRadius, borderColor: 'Accent Blue' }), className)}
    />
  );

  // The link is asked for first, so it wins over the button. `role` goes to the span alone: its
  // default, `presentation`, would hide what a link or a button is.
  if (href !== undefined) return createElement('a', { ...wrapper, href }, tile);
  if (onClick) return createElement(StylelessButton, wrapper, tile);
  return createElement('span', { ...wrapper, role }, tile);
}
IconTile.displayName = 'IconTile';
IconTile.Badge = IconTileBadge;

/**
 * Has to agree with the radii in the `tile` recipe: `XSmall` for 24 and 32 pixels, `Small` from 40
 * upwards. A circle never gets here.
 */
function cornerOf(size: TileSize): 'XSmall' | 'Small' {
  return size === 'small' || size === 'medium' ? 'XSmall' : 'Small';
}
