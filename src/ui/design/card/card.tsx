/*
 * Renders one element of a chosen tag, with its props, class names and inline variables worked out
 * from a handful of flags. A `ref` gets a small handle instead of the element, and the handle
 * looks the element up at the time of use. Focus and blur events go first through the focus-within
 * hook, which picks out entering and leaving, and then to the caller's own handlers. The parts
 * hang on the component as properties, so one import brings them along.
 */
import {
  createElement,
  type FocusEvent,
  type HTMLAttributes,
  type JSX,
  type Ref,
  useImperativeHandle,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { designTokens, type RadiusName } from '../tokens/design-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './card.css.ts';
import { CardActions, CardContent, CardLink, CardMedia } from './card-parts.tsx';
import { CardScrim } from './card-scrim.tsx';
import { useFocusWithin } from './use-focus-within.ts';

export interface CardHandle extends ElementHandle {
  focus: (options?: FocusOptions) => void;
  getBoundingClientRect: () => DOMRect;
}

export interface CardProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<CardHandle> | undefined;
  tagName?: keyof JSX.IntrinsicElements;
  isSelected?: boolean;
  /**
   * Sets `aria-disabled` and changes the look. Handlers that are passed in are still called.
   */
  isDisabled?: boolean;
  /** Answers to the pointer. Put a `Card.Link` with `isOverlay` into it. */
  isLink?: boolean;
  /** Shows the focus ring while something inside has the focus. */
  isFocusWithin?: boolean;
  onFocusWithin?: (event: FocusEvent<HTMLElement>) => void;
  /**
   * Also called when the focus goes nowhere, as when the window loses it: `relatedTarget` is null
   * then, and no element contains null.
   */
  onBlurWithin?: (event: FocusEvent<HTMLElement>) => void;
  /** Whether the card itself takes the focus, and when it shows the ring. */
  focusBehavior?: 'none' | 'focus' | 'focus-visible';
  focusRingStyle?: 'outset' | 'inset';
  hasBorders?: boolean;
  /** Rounds the corners and cuts the parts to them. */
  borderRadius?: RadiusName;
  /** Shows a state for good. */
  _pseudoClass?: 'active' | 'hover' | 'focus';
}

/** A bordered container for pictures, a text and actions. */
export function Card({
  ref,
  tagName = 'div',
  isSelected = false,
  isDisabled = false,
  isLink = false,
  isFocusWithin = false,
  onFocusWithin,
  onBlurWithin,
  focusBehavior = 'none',
  focusRingStyle = 'outset',
  hasBorders = true,
  borderRadius,
  _pseudoClass: pseudoClass,
  onFocus,
  onBlur,
  className,
  style,
  children,
  ...others
}: CardProps) {
  const elementRef = useRef<HTMLElement>(null);
  const focusWithin = useFocusWithin(onFocusWithin, onBlurWithin);
  // The empty dependency list keeps one handle for as long as the card is mounted. That works
  // because its members read `elementRef` when they are used, not when the handle is made.
  useImperativeHandle(
    ref,
    () => ({
      focus: (options) => elementRef.current?.focus(options),
      // Without an element the answer is an empty rectangle at 0, 0, so whoever measures the card
      // needs no check for null.
      getBoundingClientRect: () => elementRef.current?.getBoundingClientRect() ?? new DOMRect(),
      // Has to be a getter: a plain property would hold on to an old element after a change of
      // `tagName`, which makes React mount a new one.
      get contextElement() {
        return elementRef.current;
      },
    }),
    [],
  );

  // The order of the props decides who wins. `tabIndex` and `aria-disabled` stand before `others`,
  // so a caller can replace them; what stands after can't be replaced that way. For this reason
  // `onFocus`, `onBlur`, `className` and `style` are taken out of the rest above and merged by
  // hand.
  return createElement(
    tagName,
    {
      ...(focusBehavior !== 'none' && { tabIndex: 0 }),
      ...(isDisabled && { 'aria-disabled': true }),
      ...others,
      ref: elementRef,
      // React's focus events bubble, so this also runs when a child gets the focus.
      onFocus: (event: FocusEvent<HTMLElement>) => {
        focusWithin.onFocus(event);
        onFocus?.(event);
      },
      onBlur: (event: FocusEvent<HTMLElement>) => {
        focusWithin.onBlur(event);
        onBlur?.(event);
      },
      className: joinClasses(
        'tvm-Card',
        'tvm-Card-Container',
        pseudoClass && `tvm-Card-Container--${pseudoClass}`,
        focusBehavior !== 'none' && `tvm-Card-Container--has-${focusBehavior}`,
        isSelected && 'tvm-Card-Container--selected',
        isDisabled && 'tvm-Card-Container--disabled',
        isLink && 'tvm-Card-Container--link',
        isFocusWithin && 'tvm-Card-Container--focusWithin',
        hasBorders && 'tvm-Card-Container--has-borders',
        styles.card({
          hasOuterBorder: borderRadius === undefined,
          focusRingStyle,
          isLink,
          isDisabled,
          isSelected,
          focusBehavior,
          isFocusWithin,
        }),
        pseudoClass && styles.pseudoState[pseudoClass],
        className,
      ),
      style: {
        ...inlineVars({
          [styles.borderWidth]: hasBorders ? '1px' : '0px',
          [styles.borderRadius]: borderRadius ? designTokens.Radius[borderRadius] : '0px',
        }),
        ...style,
      },
    },
    borderRadius ? <div className={styles.inner}>{children}</div> : children,
  );
}
Card.displayName = 'Card';
Card.Content = CardContent;
Card.Link = CardLink;
Card.Media = CardMedia;
Card.Actions = CardActions;
Card.Scrim = CardScrim;
