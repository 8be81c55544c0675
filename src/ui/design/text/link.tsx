/*
 * Renders an anchor that either leads to an address or runs a function, depending on the type of
 * its href. A function turns the link into an action: the address becomes a placeholder and the
 * click goes through a wrapper that stops the navigation. The look is put together from class
 * names, with the inverse mode overruling the primary colour.
 */
import type { ComponentPropsWithRef, MouseEvent } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './link.css.ts';

type ClickHandler = (event: MouseEvent<HTMLAnchorElement>) => void;

export interface LinkProps extends Omit<ComponentPropsWithRef<'a'>, 'href' | 'onClick'> {
  /** An address, or what to do on a click. */
  href?: string | ClickHandler;
  /**
   * If href is a function, this runs after it, with the default already prevented.
   */
  onClick?: ClickHandler;
  /** Only "primary" has a colour of its own. */
  variant?: 'primary' | (string & {});
  display?: 'inline' | 'inline-block';
  hasNoUnderline?: boolean;
  isBold?: boolean;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  /** Shows a state for good. */
  _pseudoClass?: 'hover' | 'focus';
}

/** A link in a text. */
export function Link({
  href,
  onClick,
  variant = 'primary',
  display = 'inline-block',
  hasNoUnderline = false,
  isBold = false,
  inverse = false,
  _pseudoClass: pseudoClass,
  className,
  children,
  ...others
}: LinkProps) {
  // An inverse link gives up the primary colour and inherits that of the text around it.
  const isPrimary = variant === 'primary' && !inverse;
  // Stays undefined for a string, in which case onClick is attached without the wrapper and the
  // browser follows the address.
  const action = typeof href === 'function' ? href : undefined;

  function runAction(event: MouseEvent<HTMLAnchorElement>) {
    // Prevented first, so that the page does not jump to "#" even if one of the handlers throws,
    // and onClick can see that the event has been dealt with.
    event.preventDefault();
    action?.(event);
    onClick?.(event);
  }

  // An anchor without an href is neither focusable nor exposed as a link, which is why an action
  // still gets "#".
  return (
    <a
      {...others}
      href={typeof href === 'function' ? '#' : href}
      onClick={action ? runAction : onClick}
      className={joinClasses(
        'tvm-Link',
        className,
        isPrimary && 'tvm-Link--primary',
        hasNoUnderline && 'tvm-Link--hasNoUnderline',
        isBold && 'tvm-Link--isBold',
        useInverseClass(inverse),
        styles.link({ isBold, primary: isPrimary, hasNoUnderline, display }),
        pseudoClass === 'hover' &&
          (hasNoUnderline ? styles.hoveredWithoutUnderline : styles.hovered),
        pseudoClass === 'focus' && styles.permanentFocus,
      )}
    >
      {children}
    </a>
  );
}
Link.displayName = 'Link';
