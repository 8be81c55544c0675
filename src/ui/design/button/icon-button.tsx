/*
 * Renders a button or link whose content is one icon, with an optional chevron beside it. It takes
 * the same path as the text button: the size is normalised, `clickableElement` picks the tag and
 * attributes, and the state becomes class names and recipes. It has no loading state. A
 * combination it can't draw is reported on the console and rendered without the chevron, where the
 * text button would throw.
 */
import { createElement, type ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown } from '../icons/component-glyphs.ts';
import { IconOverridesContext } from '../icons/icon-overrides.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import { onPicture } from './button.css.ts';
import { buttonMarkers } from './button-markers.ts';
import { type CommonButtonProps, normalizeButtonSize } from './button-types.ts';
import { clickableElement } from './clickable-element.ts';
import * as styles from './icon-button.css.ts';
import { useButtonIcons } from './use-button-icons.ts';

export interface IconButtonProps extends CommonButtonProps {
  /**
   * Wins over `isRounded`, which only sets the default: `isRounded` with `shape="standard"` gives
   * a standard button.
   */
  shape?: 'standard' | 'circular';
  /** An older way to ask for the circular shape. */
  isRounded?: boolean;
  /** A chevron after the icon, for a button that opens a menu. Not on circular buttons. */
  withDropdownIcon?: boolean;
  /** The icon. Name the button with `aria-label`. */
  children?: ReactNode;
}

/** A button with an icon alone. */
export function IconButton({
  variant,
  size: givenSize = 'medium',
  isRounded = false,
  shape = isRounded ? 'circular' : 'standard',
  withDropdownIcon = false,
  disabled = false,
  inverse = false,
  iconSize,
  isOnPicture = false,
  href,
  type,
  target,
  rel,
  _pseudoClass: pseudoClass = [],
  className,
  children,
  ...others
}: IconButtonProps) {
  const size = normalizeButtonSize(givenSize);
  const isCircular = shape === 'circular';
  // Everything below uses this value and not the prop, so class, style and chevron agree on a
  // circular button.
  const hasDropdownIcon = withDropdownIcon && !isCircular;
  if (withDropdownIcon && isCircular) {
    console.error('tvm-components: `withDropdownIcon` only applies to non-circular icon buttons.');
  }

  // Goes to the child icon through the context. The chevron is rendered outside it and stays
  // small.
  const iconOverrides = useButtonIcons(size, iconSize);
  const inverseClass = useInverseClass(inverse);
  const [hover, active, focus] = (['hover', 'active', 'focus'] as const).map((state) =>
    pseudoClass.includes(state),
  );
  // A disabled link loses its address here, since anchors have no `disabled` attribute.
  const { tagName, attributes } = clickableElement({
    href,
    isDisabled: disabled,
    type,
    target,
    rel,
  });

  // The order of the props matters: the caller's come after the computed attributes and may
  // replace them, while the two markers and the class name can't be replaced. The text button's
  // marker is set too, so code that looks for any button finds this one as well. Disabled colours
  // and forced states exclude each other: a disabled button with `_pseudoClass` keeps the state's
  // class name but gets none of its look.
  return createElement(
    tagName,
    {
      ...attributes,
      ...others,
      [buttonMarkers.button]: true,
      [buttonMarkers.iconButton]: true,
      className: joinClasses(
        'tvm-IconButton',
        variant && `tvm-IconButton--${variant}`,
        `tvm-IconButton--${size}`,
        inverseClass,
        isCircular && 'tvm-IconButton--circular',
        hasDropdownIcon && 'tvm-IconButton--withDropdownIcon',
        hover && 'tvm-IconButton--hover',
        active && 'tvm-IconButton--active',
        focus && 'tvm-IconButton--focus',
        className,
        styles.iconButton({ variant, size, shape, withDropdownIcon: hasDropdownIcon }),
        isOnPicture && onPicture,
        disabled
          ? styles.disabledIconButton({ variant })
          : styles.pseudoState({ variant, active, hover, focus }),
      ),
    },
    <span className={joinClasses('tvm-IconButton-content', styles.content)}>
      <IconOverridesContext value={iconOverrides}>{children}</IconOverridesContext>
      {hasDropdownIcon && <UIIcon src={ChevronDown} size="small" />}
    </span>,
  );
}
IconButton.displayName = 'IconButton';
