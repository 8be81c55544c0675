/*
 * Renders a text button, or a link that looks like one, from a single set of props. The props are
 * first brought into order: old names are mapped, combinations that don't work throw, and loading
 * counts as disabled. The tag and its attributes then come from `clickableElement`, and the state
 * goes into class names and style recipes alike. Inside, the label and icons stay in place while
 * loading and the spinner lies over them. A ref on that spinner remembers whether the button had
 * the focus and gives it back when loading ends.
 */
import { createElement, type ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown } from '../icons/component-glyphs.ts';
import { IconOverridesContext } from '../icons/icon-overrides.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Spinner } from '../progress/spinner.tsx';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './button.css.ts';
import { buttonMarkers } from './button-markers.ts';
import { type CommonButtonProps, normalizeButtonSize } from './button-types.ts';
import { clickableElement } from './clickable-element.ts';
import { useButtonIcons } from './use-button-icons.ts';

export interface ButtonProps extends CommonButtonProps {
  tone?: 'neutral' | 'destructive' | 'attention';
  /**
   * An icon given here wins over `withIconLeft`, which is used only while this is undefined; null
   * therefore shows no icon.
   */
  withIconStart?: ReactNode;
  /** An older name of `withIconStart`. */
  withIconLeft?: ReactNode;
  withIconEnd?: ReactNode;
  /** A chevron after the label, for a button that opens a menu. */
  withDropdownIcon?: boolean;
  /** Only transparent buttons have one. */
  hasUnderline?: boolean;
  /** As wide as its container. Only for large and xlarge buttons that are not transparent. */
  fullWidth?: boolean;
  /** Shows a spinner in place of the content, and can't be used meanwhile. */
  isLoading?: boolean;
  /**
   * Adds `Spacing['8']` after the button.
   */
  _hasRightMargin?: boolean;
  /**
   * Pulls the next element 1 pixel closer, so that two borders look like one.
   */
  _hasCollapsedMargins?: boolean;
  /**
   * Takes the size's padding away and asks for equal width and height.
   */
  _hasSquaredSize?: boolean;
  children?: ReactNode;
}

/** A button with a text. */
export function Button({
  variant,
  size: givenSize = 'medium',
  tone = 'neutral',
  inverse = false,
  iconSize,
  isOnPicture = false,
  withIconLeft,
  withIconStart = withIconLeft,
  withIconEnd,
  withDropdownIcon = false,
  hasUnderline: wantsUnderline = true,
  fullWidth = false,
  isLoading = false,
  disabled = isLoading,
  href,
  type,
  target,
  rel,
  _pseudoClass: pseudoClass = [],
  _hasRightMargin: hasRightMargin = false,
  _hasCollapsedMargins: hasCollapsedMargins = false,
  _hasSquaredSize: hasSquaredSize = false,
  className,
  children,
  ...others
}: ButtonProps) {
  // Must come before the checks below, which know only the new names.
  const size = normalizeButtonSize(givenSize);
  if (fullWidth && variant === 'transparent') {
    throw new Error('`fullWidth` can only be applied to non-transparent variants.');
  }
  // The default size is `medium`, so `fullWidth` without a size throws as well.
  if (fullWidth && size !== 'large' && size !== 'xlarge') {
    throw new Error('`fullWidth` can only be applied to "large" and "xlarge" sizes.');
  }

  // Reaches the icons through the context around the label and its two icons. The chevron stands
  // outside that context and keeps its own small size.
  const iconOverrides = useButtonIcons(size, iconSize, true);
  const inverseClass = useInverseClass(inverse);
  // Both are needed: with `isLoading` and `disabled={false}` the default of `disabled` doesn't
  // apply, and only this line blocks the button. The tone asks for `disabled && !isLoading`
  // instead, so a button that merely loads is blocked but not greyed.
  const isDisabled = disabled || isLoading;
  const hasUnderline = wantsUnderline && variant === 'transparent';
  // The names stand in the same order as the variables they fill: `['active']` gives false, true,
  // false.
  const [hover, active, focus] = (['hover', 'active', 'focus'] as const).map((state) =>
    pseudoClass.includes(state),
  );
  // With an address this is a link, and while disabled or loading a link without its address.
  const { tagName, attributes } = clickableElement({ href, isDisabled, type, target, rel });

  // The tag is known only at run time. The caller's other props come after the computed attributes
  // and can replace them, such as `aria-busy`, but the marker and the class name come last and
  // stay. A `className` from outside is added to the list and replaces nothing.
  return createElement(
    tagName,
    {
      ...attributes,
      'aria-busy': isLoading || undefined,
      ...others,
      [buttonMarkers.button]: true,
      className: joinClasses(
        'tvm-Button',
        variant && `tvm-Button--${variant}`,
        `tvm-Button--${size}`,
        fullWidth && 'tvm-Button--fullWidth',
        isLoading && 'tvm-Button--isLoading',
        withDropdownIcon && 'tvm-Button--withDropdownIcon',
        Boolean(withIconStart) && 'tvm-Button--withIconStart',
        Boolean(withIconEnd) && 'tvm-Button--withIconEnd',
        hasUnderline && 'tvm-Button--hasUnderline',
        hasRightMargin && 'tvm-Button--hasRightMargin',
        hasCollapsedMargins && 'tvm-Button--hasCollapsedMargins',
        hasSquaredSize && 'tvm-Button--hasSquaredSize',
        hover && 'tvm-Button--hover',
        active && 'tvm-Button--active',
        focus && 'tvm-Button--focus',
        `tvm-Button-tone--${tone}`,
        inverseClass,
        styles.button({
          variant,
          size,
          hasRightMargin,
          hasCollapsedMargins,
          hasSquaredSize,
          disabled: isDisabled,
          fullWidth,
          isLoading,
          hasUnderline,
          withDropdownIcon,
          withIconStart: Boolean(withIconStart),
          withIconEnd: Boolean(withIconEnd),
          hover,
          active,
          focus,
        }),
        // A loading button keeps its colours: it comes back in a moment.
        styles.tone({ variant, tone, disabled: disabled && !isLoading }),
        isOnPicture && styles.onPicture,
        className,
      ),
    },
    <>
      <span
        className={joinClasses(
          'tvm-Button-content',
          styles.content({
            variant,
            hasSquaredSize,
            disabled: isDisabled,
            isLoading,
            hasUnderline,
          }),
        )}
        {...{ [buttonMarkers.content]: true }}
      >
        <IconOverridesContext value={iconOverrides}>
          {withIconStart && (
            <span className={joinClasses('tvm-Button-icon-start-wrapper', styles.iconWrapper)}>
              {withIconStart}
            </span>
          )}
          {children}
          {withIconEnd && (
            <span className={joinClasses('tvm-Button-icon-end-wrapper', styles.iconWrapper)}>
              {withIconEnd}
            </span>
          )}
        </IconOverridesContext>
        {withDropdownIcon && (
          <UIIcon
            src={ChevronDown}
            size="small"
            isOpticallyAligned
            className={joinClasses(
              'tvm-Button-icon',
              styles.dropdownIcon({
                withDropdownIcon,
                hasSquaredSize,
                variant: variant === 'transparent' ? variant : undefined,
              }),
            )}
          />
        )}
      </span>
      {isLoading && (
        <span
          ref={returnFocus}
          aria-hidden="true"
          className={joinClasses(
            'tvm-Button-spinner',
            styles.spinner({ isSmall: size === 'small' }),
          )}
        >
          <Spinner size="xsmall" monochromatic hasOpaqueTrack={variant === 'primary'} />
        </span>
      )}
    </>,
  );
}
Button.displayName = 'Button';

/** A disabled button loses the keyboard. It has it back when its spinner goes, if nobody took it. */
function returnFocus(spinner: HTMLElement | null) {
  // The spinner is a direct child of the button, so its parent is the button. React calls this
  // when the spinner is mounted, and with null when it goes if no cleanup was returned; null ends
  // at the next line.
  const button = spinner?.parentElement;
  // Only a button that had the focus when loading began gets it back. The function stands outside
  // the component so that it stays the same between renders; a new one each time would make React
  // run the cleanup early.
  if (!button || button !== document.activeElement) return;
  return () =>
    // Until React is done it is disabled still.
    queueMicrotask(() => {
      // The body is active when no element holds the focus. Anything else means the user has moved
      // on, and the focus stays there.
      if (document.activeElement === document.body) button.focus({ preventScroll: true });
    });
}
