/*
 * Sets short facts in a row of spans whose size and dividers travel through a context. The list
 * settles both values, from its own props or else from the list around it, and provides them again
 * for its content. The items, avatars and icons read them there, so a caller sets them once. A
 * list inside another thus follows the outer one until it sets a value itself.
 */
import { type ComponentPropsWithRef, type ReactNode, useContext, useMemo } from 'react';
import { Avatar, type AvatarProps } from '../avatar/avatar.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { UIIcon, type UIIconProps } from '../icons/ui-icon.tsx';
import * as styles from './inline-list.css.ts';
import { InlineListContext, type InlineListSettings } from './inline-list-context.ts';
import { InlineListLabel } from './inline-list-label.tsx';

/**
 * Both settings may be left out here; a missing one comes from the context, not from a default of
 * this component.
 */
export interface InlineListProps
  extends ComponentPropsWithRef<'span'>,
    Partial<InlineListSettings> {}

/**
 * Short facts on one line: a date, a count, an owner.
 *
 * ```tsx
 * <InlineList>
 *   <InlineList.Item><InlineList.Label>Yesterday</InlineList.Label></InlineList.Item>
 *   <InlineList.Item><InlineList.Label>4 items</InlineList.Label></InlineList.Item>
 * </InlineList>
 * ```
 */
export function InlineList({
  size: ownSize,
  withDividers: own,
  className,
  ...others
}: InlineListProps) {
  // Reads the context outside this list, since the provider below reaches only what is inside it.
  const surrounding = useContext(InlineListContext);
  // Each setting falls back separately: a list that sets only its size to medium still takes the
  // dividers from around it.
  const size = ownSize ?? surrounding.size;
  const withDividers = own ?? surrounding.withDividers;
  // Keeps the same object while both values stay the same. A new one on each render would make all
  // readers of the context render again.
  const settings = useMemo(() => ({ size, withDividers }), [size, withDividers]);
  return (
    <InlineListContext value={settings}>
      {/* biome-ignore lint/a11y/useSemanticElements: stands inside labels, where no list element may */}
      <span
        role="list"
        {...others}
        className={joinClasses('tvm-InlineList', styles.list(settings), className)}
      />
    </InlineListContext>
  );
}
InlineList.displayName = 'InlineList';
// The parts declared further down can be attached here because function declarations are hoisted.
InlineList.Item = InlineListItem;
InlineList.Avatar = InlineListAvatar;
InlineList.UIIcon = InlineListUIIcon;
InlineList.ArbitraryIcon = InlineListArbitraryIcon;
InlineList.Label = InlineListLabel;

export interface InlineListItemProps extends ComponentPropsWithRef<'span'> {
  /** A divider of the item's own, before it. */
  withDividers?: InlineListSettings['withDividers'];
}

/**
 * A divider set on the item wins over the list's, for this item only. It is not put into the
 * context, so a list inside the item still follows the list outside.
 */
function InlineListItem({ withDividers, className, ...others }: InlineListItemProps) {
  const settings = useContext(InlineListContext);
  return (
    // biome-ignore lint/a11y/useSemanticElements: as the list
    <span
      role="listitem"
      {...others}
      className={joinClasses(
        'tvm-InlineList-item',
        styles.item({ withDividers: withDividers ?? settings.withDividers }),
        className,
      )}
    />
  );
}
InlineListItem.displayName = 'InlineList.Item';

/**
 * The size follows the list: small gives an xsmall avatar, anything else a small one. It comes
 * after the spread props, so a size passed in spite of the type has no effect.
 */
function InlineListAvatar({ className, ...others }: Omit<AvatarProps, 'size'>) {
  const { size } = useContext(InlineListContext);
  return (
    <Avatar
      {...others}
      size={size === 'small' ? 'xsmall' : 'small'}
      className={joinClasses(styles.avatar, className)}
    />
  );
}
InlineListAvatar.displayName = 'InlineList.Avatar';

/**
 * In a medium list the small icon also gets a width and height of 20. The caller's props are
 * spread later, so a width or height among them replaces these, unlike the size of the avatar.
 */
function InlineListUIIcon({ className, ...others }: Omit<UIIconProps, 'size'>) {
  const { size } = useContext(InlineListContext);
  return (
    <UIIcon
      size="small"
      {...(size === 'medium' && { width: 20, height: 20 })}
      {...others}
      className={joinClasses(styles.icon({ size }), className)}
    />
  );
}
InlineListUIIcon.displayName = 'InlineList.UIIcon';

export interface InlineListArbitraryIconProps extends ComponentPropsWithRef<'span'> {
  /** An image or a drawing. */
  src: ReactNode;
}

/**
 * Renders the node itself as the content of the span, so children passed along with it are not
 * shown.
 */
function InlineListArbitraryIcon({ src, className, ...others }: InlineListArbitraryIconProps) {
  const { size } = useContext(InlineListContext);
  return (
    <span
      {...others}
      className={joinClasses(styles.icon({ size }), styles.arbitraryIcon, className)}
    >
      {src}
    </span>
  );
}
InlineListArbitraryIcon.displayName = 'InlineList.ArbitraryIcon';
