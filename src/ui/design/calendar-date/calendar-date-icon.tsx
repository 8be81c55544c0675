import type { ComponentPropsWithoutRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import { IconTile, type IconTileProps } from '../icon-tile/icon-tile.tsx';
import { type TileSize, useTileSize } from '../icon-tile/tile-size.ts';
import { useTheme } from '../theme/use-theme.ts';
import * as styles from './calendar-date.css.ts';

export interface CalendarDateIconProps
  extends Omit<IconTileProps, 'size' | 'content' | 'withBadge' | 'onClick' | 'href' | 'ref'>,
    Pick<ComponentPropsWithoutRef<'div'>, 'className' | 'style'> {
  size?: TileSize;
  date: Date;
  /** The texts on the tile, in the user's language and time zone. */
  dateFormatterFn: (date: Date) => { namedDay: string; numericDay: string };
  /** Shown in the corner, if the tile isn't small. */
  badge?: ReactNode;
}

/** A day as a leaf of a calendar, in the opposite mode so that it stands out in a list. */
export function CalendarDateIcon({
  size: ownSize,
  date,
  dateFormatterFn,
  badge,
  className,
  style,
  ...others
}: CalendarDateIconProps) {
  const size = useTileSize(ownSize);
  const { getThemeProps, getInverseProps } = useTheme();
  const { namedDay, numericDay } = dateFormatterFn(date);
  return (
    <div className={joinClasses('tvm-CalendarDateIcon', styles.root, className)} style={style}>
      <time className={visuallyHidden}>{date.toISOString().slice(0, 10)}</time>
      <IconTile
        aria-hidden="true"
        hasBorder={false}
        hasBackground
        backgroundColor="Background Base"
        textColor="Text Base"
        shouldConstrainContent={false}
        {...others}
        {...getInverseProps({ style: undefined })}
        size={size}
        content={
          <span className={styles.date({ size })}>
            <span className={styles.weekday}>{namedDay}</span>
            <span>{numericDay}</span>
          </span>
        }
        withBadge={
          badge &&
          size !== 'small' && (
            <IconTile.Badge
              position="bottom-right"
              // A larger one would cover the day.
              isSmall={size === 'medium'}
              {...getThemeProps()}
            >
              {badge}
            </IconTile.Badge>
          )
        }
      />
    </div>
  );
}
CalendarDateIcon.displayName = 'CalendarDateIcon';
