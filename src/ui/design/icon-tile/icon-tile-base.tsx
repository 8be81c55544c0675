import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { stateOverlay } from '../theme/state-overlay.ts';
import { atoms } from '../tokens/atoms.ts';
import type { ColorName } from '../tokens/color-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './icon-tile.css.ts';
import { type TileSize, tileMeasures } from './tile-size.ts';

export interface IconTileBaseProps
  extends Omit<ComponentPropsWithRef<'span'>, 'content' | 'children'> {
  /** 24, 32, 40, 48, 56 and 64 pixels. */
  size?: TileSize;
  /** An icon, an emoji, a picture. */
  content?: ReactNode;
  /** Tinted while it is hovered or pressed. */
  isInteractive?: boolean;
  /** A badge in a corner. Small tiles have no room for one. */
  withSticker?: ReactNode;
  _dangerouslyAlwaysShowSticker?: boolean;
  hasBackground?: boolean | undefined;
  backgroundColor?: ColorName | undefined;
  /** The surface below, from which the tile is to stand out. */
  over?: 'base' | 'subtle' | 'raised' | undefined;
  hasBorder?: boolean | undefined;
  textColor?: ColorName | undefined;
  shapeVariant?: 'square' | 'circle';
  /** The content fills the tile. */
  hasThumbnail?: boolean | undefined;
  /** False: the content has the size that it likes. */
  shouldConstrainContent?: boolean | undefined;
  /** A length for the content instead of the size's own. */
  layoutInnerDimension?: string | undefined;
  contentElementProps?: ComponentPropsWithRef<'span'> | undefined;
}

/** The surface of an `IconTile`. */
export function IconTileBase({
  size = 'xlarge',
  content,
  isInteractive = false,
  withSticker,
  _dangerouslyAlwaysShowSticker: alwaysShowsSticker = false,
  hasBackground = false,
  backgroundColor = 'Background Base',
  over,
  hasBorder = false,
  textColor,
  shapeVariant = 'square',
  hasThumbnail = false,
  shouldConstrainContent = true,
  layoutInnerDimension,
  contentElementProps,
  className,
  style,
  ...others
}: IconTileBaseProps) {
  const { outer, inner, stickerOffset } = tileMeasures[size];
  const hasSticker = Boolean(withSticker) && (size !== 'small' || alwaysShowsSticker);
  const ownInnerSize = inner === undefined ? undefined : `${inner}px`;
  const thumbnailSize = hasBorder ? 'calc(100% - 2px)' : '100%';
  const innerSize = layoutInnerDimension ?? (hasThumbnail ? thumbnailSize : ownInnerSize);
  const overlay = isInteractive ? stateOverlay() : undefined;
  return (
    <span
      {...others}
      className={joinClasses(
        'tvm-IconTile',
        styles.tile({ shape: shapeVariant, size }),
        atoms({ color: textColor, backgroundColor: chooseBackground() }),
        hasBorder && styles.border,
        className,
      )}
      style={{
        ...style,
        ...inlineVars({
          [styles.outerSize]: `${outer}px`,
          [styles.innerSize]: innerSize ?? 'auto',
          [styles.stickerReach]: `${stickerOffset / 2}px`,
        }),
      }}
    >
      <span className={joinClasses(styles.surface, overlay?.className)} style={overlay?.style}>
        <span
          {...contentElementProps}
          className={joinClasses(
            styles.content({ isConstrained: shouldConstrainContent }),
            contentElementProps?.className,
          )}
        >
          {content}
        </span>
      </span>
      {hasSticker && <span className={styles.sticker}>{withSticker}</span>}
    </span>
  );

  function chooseBackground() {
    if (over) return over === 'base' ? 'Background Subtle' : 'Background Base';
    return hasBackground ? backgroundColor : 'transparent';
  }
}
IconTileBase.displayName = 'IconTileBase';
