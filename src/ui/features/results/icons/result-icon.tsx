import type { ReactNode } from 'react';
import { IconTile } from '#ui/design/icon-tile/icon-tile.tsx';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './icons.css.ts';
import { type IconContent, resolveResultIcon } from './resolve-result-icon.tsx';

export interface ResultIconProps {
  content: IconContent;
  /** The sizes are 24, 32, 40, 48, 56 and 64 pixels. */
  size?: TileSize | undefined;
  /** Takes the place of the icon that the content has. */
  icon?: ReactNode;
  /** Takes the place of the usual badge; false for none. */
  badge?: ReactNode;
  isBadgeHidden?: boolean | undefined;
  /** Gives small icons a badge too. */
  overrideAlwaysBadge?: boolean | undefined;
  hasBackground?: boolean | undefined;
  hasBorder?: boolean | undefined;
  /** A picture of the content, shown in place of the icon. */
  thumbnailUrl?: string | undefined;
  onThumbnailHover?: (() => void) | undefined;
  /** Where the content comes from, in words. */
  badgeTooltipTitle?: string | undefined;
  /** Without it the picture shows larger while the pointer rests on it. */
  hidePopover?: boolean | undefined;
}

/** What a thing is, with a badge of the app that it comes from. */
export function ResultIcon({
  content,
  size = 'medium',
  icon: givenIcon,
  badge: givenBadge,
  isBadgeHidden = false,
  overrideAlwaysBadge = false,
  hasBackground = true,
  hasBorder = false,
  thumbnailUrl,
  onThumbnailHover,
  badgeTooltipTitle = '',
  hidePopover = false,
}: ResultIconProps) {
  const hasThumbnail = thumbnailUrl !== undefined;
  const { icon, badge } = resolveResultIcon(content, {
    icon: givenIcon,
    badge: isBadgeHidden ? false : givenBadge,
    size: (hasBackground ? sizesOnBackground : sizesAlone)[size],
    badgeSize: badgeSizes[size],
    hasThumbnail,
  });
  const showsBadge = Boolean(badge) && (size !== 'small' || overrideAlwaysBadge);

  const tile = (
    <IconTile
      size={size}
      hasBackground={hasBackground && !hasThumbnail}
      backgroundColor="Opacity Surface"
      hasBorder={hasBorder}
      hasThumbnail={hasThumbnail}
      shouldConstrainContent={hasThumbnail}
      onMouseEnter={hasThumbnail ? onThumbnailHover : undefined}
      content={
        hasThumbnail ? (
          <img src={thumbnailUrl} alt="" draggable={false} className={styles.thumbnail} />
        ) : (
          <WithTip tip={showsBadge ? '' : badgeTooltipTitle}>{icon}</WithTip>
        )
      }
      withBadge={
        showsBadge && (
          <SourceBadge size={size} tip={badgeTooltipTitle}>
            {badge}
          </SourceBadge>
        )
      }
      overrideAlwaysBadge={overrideAlwaysBadge}
    />
  );
  if (!hasThumbnail || hidePopover) return tile;
  return (
    <Tooltip
      title={<img src={thumbnailUrl} alt="" className={styles.largeThumbnail} />}
      placement="left"
      openHoverDelay={400}
    >
      {tile}
    </Tooltip>
  );
}

/** Pixels of the icon itself. */
const sizesOnBackground: Record<TileSize, number> = {
  small: 16,
  medium: 18,
  large: 24,
  xlarge: 28,
  '2xlarge': 32,
  '3xlarge': 40,
};

const sizesAlone: Record<TileSize, number> = {
  small: 24,
  medium: 24,
  large: 32,
  xlarge: 40,
  '2xlarge': 48,
  '3xlarge': 56,
};

const badgeSizes: Record<TileSize, number> = {
  small: 10,
  medium: 12,
  large: 12,
  xlarge: 12,
  '2xlarge': 12,
  '3xlarge': 12,
};

export interface SourceBadgeProps {
  size: TileSize;
  tip: string;
  children: ReactNode;
}

/** The corner that tells where a thing comes from. */
export function SourceBadge({ size, tip, children }: SourceBadgeProps) {
  return (
    <IconTile.Badge
      position="bottom-right"
      isSmall={size === 'small'}
      className={size === 'small' ? styles.smallBadge : undefined}
    >
      <WithTip tip={tip}>{children}</WithTip>
    </IconTile.Badge>
  );
}

function WithTip({ tip, children }: { tip: string; children: ReactNode }) {
  if (!tip) return children;
  return (
    <Tooltip title={tip}>
      <span className={styles.tipTarget}>{children}</span>
    </Tooltip>
  );
}
