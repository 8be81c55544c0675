/*
 * Wraps the pieces that stand inside a chip in spans with its styles. The icon and avatar versions
 * build on the plain accessory and put a context around it, from which an icon or avatar inside
 * takes its settings. Only the avatar version reads ChipContext, so its size and inactive look
 * follow the chip; outside a chip it gets the defaults, medium and enabled.
 */
import { type ComponentPropsWithRef, useContext, useMemo } from 'react';
import { AvatarOverridesContext } from '../avatar/avatar-overrides.ts';
import { joinClasses } from '../element/join-classes.ts';
import { IconOverridesContext } from '../icons/icon-overrides.ts';
import * as styles from './chip.css.ts';
import { ChipContext } from './chip-context.ts';

/** The text of a chip. It gives way when there is no room. */
export function ChipContent({ className, ...others }: ComponentPropsWithRef<'span'>) {
  return (
    <span
      {...others}
      className={joinClasses('tvm-Chip-item', 'tvm-Chip-content', styles.content, className)}
    />
  );
}
ChipContent.displayName = 'ChipContent';

/** Something small beside the text, which keeps its size. */
export function ChipAccessory({ className, ...others }: ComponentPropsWithRef<'span'>) {
  return (
    <span
      {...others}
      className={joinClasses('tvm-Chip-item', 'tvm-Chip-accessory', styles.accessory, className)}
    />
  );
}
ChipAccessory.displayName = 'Chip.Accessory';

/**
 * Stands outside the component so that the context value stays the same object; a new one at each
 * render would make its readers render again.
 */
const iconOverrides = { UIIconOverrides: { size: 'small', isOpticallyAligned: true } } as const;

export function ChipIconAccessory({ className, ...others }: ComponentPropsWithRef<'span'>) {
  return (
    <IconOverridesContext value={iconOverrides}>
      <ChipAccessory
        {...others}
        className={joinClasses('tvm-Chip-accessory--isIcon', styles.iconAccessory, className)}
      />
    </IconOverridesContext>
  );
}
ChipIconAccessory.displayName = 'Chip.IconAccessory';

export function ChipAvatarAccessory({ className, ...others }: ComponentPropsWithRef<'span'>) {
  const { size, isDisabled } = useContext(ChipContext);
  // A medium chip gets a small avatar, a small or xsmall chip an xsmall one. The memo keeps the
  // context value the same until size or isDisabled changes.
  const overrides = useMemo(
    () =>
      ({
        hasNoOutline: true,
        size: size === 'medium' ? 'small' : 'xsmall',
        isInactive: isDisabled,
      }) as const,
    [size, isDisabled],
  );
  return (
    <AvatarOverridesContext value={overrides}>
      <ChipAccessory
        {...others}
        className={joinClasses('tvm-Chip-accessory--isAvatar', styles.avatarAccessory, className)}
      />
    </AvatarOverridesContext>
  );
}
ChipAvatarAccessory.displayName = 'Chip.AvatarAccessory';
