/*
 * Draws one person of the row as one of three elements: the avatar itself, a plain span around it
 * or a button around it. The row's contexts choose the element, the size and the stacking level.
 * The item's own props are split into those for the outer element and those for the picture; where
 * the avatar is the outer element, it takes both sets.
 */
import { type Ref, useContext, useImperativeHandle, useRef } from 'react';
import { Avatar, type AvatarProps } from '../avatar/avatar.tsx';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './facepile.css.ts';
import { FacepileContext, ItemLevelContext } from './facepile-context.ts';

/** Lets a tooltip or a menu stand next to the item. */
export interface FacepileItemHandle extends ElementHandle {
  getBoundingClientRect: () => DOMRect;
}

export interface FacepileItemProps
  extends Omit<AvatarProps, 'ref' | 'size' | 'hasNoOutline' | 'isInteractive' | '_pseudoClass'> {
  ref?: Ref<FacepileItemHandle> | undefined;
}

/** One of the people in a `Facepile`. */
export function FacepileItem({
  ref,
  alt,
  'aria-label': label = alt,
  children,
  backgroundColor,
  colorPalette,
  src,
  srcSet,
  isInactive = false,
  isGuest = false,
  hasImageBackgroundColor = false,
  onClick,
  className,
  style,
  ...others
}: FacepileItemProps) {
  const { size, isInteractive, interactivity, hasLegacySpacing } = useContext(FacepileContext);
  const level = useContext(ItemLevelContext);
  const elementRef = useRef<HTMLButtonElement>(null);
  useImperativeHandle(
    ref,
    () => ({
      // Looked up at each call, so the handle is made once and still follows the current element.
      // With nothing mounted the answer is an empty rectangle.
      getBoundingClientRect: () => elementRef.current?.getBoundingClientRect() ?? new DOMRect(),
      get contextElement() {
        return elementRef.current;
      },
    }),
    [],
  );

  // The level is spread after the caller's style, so a style can't overwrite it. Of three items
  // the first gets 3 and the last 1.
  const item = {
    ...others,
    ref: elementRef,
    className: joinClasses(
      'tvm-Facepile-item',
      !isInteractive && 'tvm-Facepile-item--inactive',
      styles.item({ hasLegacySpacing, isInteractive }),
      className,
    ),
    style: { ...style, ...inlineVars({ [styles.level]: level }) },
  };
  const person: AvatarProps = {
    size,
    isInactive,
    isGuest,
    hasImageBackgroundColor,
    src,
    srcSet,
    colorPalette,
    // The avatar itself would prefer the single colour.
    backgroundColor: colorPalette ? undefined : backgroundColor,
    children,
  };

  if (interactivity === 'Avatar') {
    return (
      <Avatar
        {...item}
        {...person}
        alt={label}
        isInteractive={isInteractive}
        onClick={isInteractive ? onClick : undefined}
      />
    );
  }
  // The element around it carries the label, so the picture gets an empty alt and the name isn't
  // read twice.
  const avatar = (
    <Avatar {...person} alt={label === undefined ? undefined : ''} role="presentation" />
  );
  // The click handler is left out here. A tabIndex of -1 keeps the span out of the Tab order,
  // though code can still focus it.
  if (!isInteractive) {
    return (
      // biome-ignore lint/a11y/useSemanticElements: a person is no set of form fields
      <span {...item} role="group" tabIndex={-1} aria-label={label}>
        {avatar}
      </span>
    );
  }
  return (
    <StylelessButton {...item} aria-label={label} onClick={onClick}>
      {avatar}
    </StylelessButton>
  );
}
FacepileItem.displayName = 'Facepile.Item';
