import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { badge } from './icon-tile.css.ts';

export interface IconTileBadgeProps extends ComponentPropsWithRef<'span'> {
  position?: 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';
  /** 12 pixels high instead of 16. */
  isSmall?: boolean;
}

/** The badge in a corner of an `IconTile`: a small glyph or a short text. */
export function IconTileBadge({
  position = 'bottom-right',
  isSmall = false,
  className,
  ...others
}: IconTileBadgeProps) {
  return (
    <span
      {...others}
      className={joinClasses('tvm-IconTile-badge', badge({ position, isSmall }), className)}
    />
  );
}
IconTileBadge.displayName = 'IconTile.Badge';
