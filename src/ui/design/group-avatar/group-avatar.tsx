/*
 * Draws the tile of a group and keeps the list of its members' elements. Members add and remove
 * themselves through the context, and each change of the list renders them again with new places.
 * The group therefore never has to look into its children, which may be wrapped in other
 * components.
 */
import {
  type HTMLAttributes,
  type ReactNode,
  type Ref,
  useCallback,
  useMemo,
  useState,
} from 'react';
import type { AvatarSize } from '../avatar/avatar-overrides.ts';
import { SharedAvatarShape } from '../avatar/avatar-shape.tsx';
import { StylelessButton } from '../button/styleless-button.tsx';
import { byDocumentOrder } from '../element/by-document-order.ts';
import { joinClasses } from '../element/join-classes.ts';
import { CellGrid } from '../layout/cell-grid.tsx';
import { StickerFrame } from '../layout/sticker-frame.tsx';
import * as styles from './group-avatar.css.ts';
import { GroupAvatarContext } from './group-avatar-context.ts';
import { GroupAvatarMember } from './group-avatar-member.tsx';

export interface GroupAvatarProps extends HTMLAttributes<HTMLElement> {
  /**
   * Fits both elements the tile can be, a span or a button.
   */
  ref?: Ref<HTMLElement & HTMLButtonElement> | undefined;
  /** 16, 24, 32 and 40 pixels. */
  size?: AvatarSize;
  /** The name of the group. */
  'aria-label': string;
  /** The group's members; the first four are shown. */
  children?: ReactNode;
}

/** A group of people as one tile. With `onClick` it is a button. */
export function GroupAvatar({ size = 'medium', className, children, ...others }: GroupAvatarProps) {
  const [items, setItems] = useState<readonly Element[]>([]);
  // Sorted because a member that mounts later may stand earlier in the page. The copy leaves the
  // old state untouched, and the updater form needs no dependencies, so the callback stays the
  // same for the members' effects.
  const addItem = useCallback(
    (item: Element) => setItems((current) => [...current, item].sort(byDocumentOrder)),
    [],
  );
  const removeItem = useCallback(
    (item: Element) => setItems((current) => current.filter((other) => other !== item)),
    [],
  );
  // Keeps the value the same while size and list do, so that a render of the parent alone does not
  // reach the members through the context.
  const context = useMemo(
    () => ({ size, items, addItem, removeItem }),
    [size, items, addItem, removeItem],
  );

  // Only undefined makes a plain tile; a handler that does nothing still makes a button.
  const isInteractive = others.onClick !== undefined;
  const Tile = isInteractive ? StylelessButton : 'span';
  // As an image the span is read by its label and not by the initials inside. The role comes
  // before the other props, so a caller can replace it.
  return (
    <Tile
      {...(!isInteractive && { role: 'img' })}
      {...others}
      className={joinClasses(
        'tvm-GroupAvatar',
        `tvm-GroupAvatar--${size}`,
        styles.tile({ size, isInteractive }),
        className,
      )}
    >
      <GroupAvatarContext value={context}>
        <SharedAvatarShape>
          <StickerFrame
            tagName="span"
            className={styles.frame}
            division={<CellGrid grid="nineSlice">{children}</CellGrid>}
          />
        </SharedAvatarShape>
      </GroupAvatarContext>
    </Tile>
  );
}
GroupAvatar.displayName = 'GroupAvatar';
GroupAvatar.Member = GroupAvatarMember;
