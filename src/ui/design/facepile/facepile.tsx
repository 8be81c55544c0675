import { Children, type ComponentPropsWithRef, useMemo } from 'react';
import type { AvatarSize } from '../avatar/avatar-overrides.ts';
import { SharedAvatarShape } from '../avatar/avatar-shape.tsx';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './facepile.css.ts';
import { FacepileContext, ItemLevelContext } from './facepile-context.ts';
import { FacepileItem } from './facepile-item.tsx';

export interface FacepileProps extends ComponentPropsWithRef<'div'> {
  size?: AvatarSize;
  /** Whether the items can be pressed. */
  isInteractive?: boolean;
  /** Which element is the button: one around the avatar, or the avatar itself. */
  interactivity?: 'StylelessButton' | 'Avatar';
  /** Packs the items closer. */
  hasLegacySpacing?: boolean;
}

/** People in a row, each over the edge of the next. */
export function Facepile({
  size = 'medium',
  isInteractive = true,
  interactivity = 'StylelessButton',
  hasLegacySpacing = false,
  className,
  children,
  ...others
}: FacepileProps) {
  const context = useMemo(
    () => ({ size, isInteractive, interactivity, hasLegacySpacing }),
    [size, isInteractive, interactivity, hasLegacySpacing],
  );
  const items = Children.toArray(children);
  return (
    <div
      {...others}
      className={joinClasses('tvm-Facepile', `tvm-Facepile--${size}`, styles.facepile, className)}
    >
      <FacepileContext value={context}>
        <SharedAvatarShape>
          {/* In the order of the page, so that the Tab key walks them as they are seen. */}
          {items.map((item, position) => (
            <ItemLevelContext
              key={typeof item === 'object' && 'key' in item ? item.key : position}
              value={items.length - position}
            >
              {item}
            </ItemLevelContext>
          ))}
        </SharedAvatarShape>
      </FacepileContext>
    </div>
  );
}
Facepile.displayName = 'Facepile';
Facepile.Item = FacepileItem;
