/*
 * Draws an avatar at the place its position in the group gives it. The member reports its element
 * to the group through the context, the group sorts the elements, and the list that comes back
 * tells the member its index. Until then, and from the fifth member on, it has no place and is
 * hidden.
 */
import { useContext, useLayoutEffect, useState } from 'react';
import { textSizeOverride, tileSizeOverride } from '../avatar/avatar.css.ts';
import { Avatar, type AvatarProps } from '../avatar/avatar.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { StickerFrame } from '../layout/sticker-frame.tsx';
import { inlineVars } from '../tokens/map-style-props.ts';
import { hidden } from './group-avatar.css.ts';
import { GroupAvatarContext } from './group-avatar-context.ts';
import { placeMember } from './member-places.ts';

export type GroupAvatarMemberProps = Omit<
  AvatarProps,
  'ref' | 'size' | 'hasNoOutline' | 'isInteractive' | 'alt' | 'aria-label'
>;

/** One of the people in a `GroupAvatar`. */
export function GroupAvatarMember({ className, style, ...others }: GroupAvatarMemberProps) {
  const { size, items, addItem, removeItem } = useContext(GroupAvatarContext);
  // State and not a plain ref, so that the element's arrival renders again and runs the effect.
  const [element, setElement] = useState<HTMLDivElement | null>(null);

  // A layout effect, so that the place is found before the browser paints. Both callbacks must
  // keep their identity, or each new list would add the member again without end.
  useLayoutEffect(() => {
    if (!element) return;
    addItem(element);
    return () => removeItem(element);
  }, [element, addItem, removeItem]);

  // An element not yet listed has index -1, for which there is no place either.
  const place = element ? placeMember(size, items.indexOf(element)) : undefined;
  return (
    <StickerFrame.Sticker
      ref={setElement}
      cell="top-left"
      cellAlignX="left"
      cellAlignY="top"
      shouldDisplayToFit
      stickerOffsetX={`${place?.x ?? 0}px`}
      stickerOffsetY={`${place?.y ?? 0}px`}
      className={joinClasses('tvm-GroupAvatar-member', !place && hidden)}
    >
      <Avatar
        {...others}
        // The group has the name.
        alt=""
        hasNoOutline
        size={place?.avatarSize ?? 'xsmall'}
        className={className}
        style={{
          ...inlineVars({
            [tileSizeOverride]: `${place?.tileSize ?? 0}px`,
            [textSizeOverride]: `${place?.textSize ?? 0}px`,
          }),
          ...style,
        }}
      />
    </StickerFrame.Sticker>
  );
}
GroupAvatarMember.displayName = 'GroupAvatar.Member';
