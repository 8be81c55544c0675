import {
  createElement,
  type FocusEvent,
  type HTMLAttributes,
  type JSX,
  type PointerEvent,
  type Ref,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useIsCutOff } from '../element/use-is-cut-off.ts';
import { TooltipControl, type TooltipControlProps } from '../tooltip/tooltip-control.tsx';
import * as styles from './inline-list.css.ts';

export interface InlineListLabelProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<HTMLElement> | undefined;
  /** "a" and "button" look like something to press. */
  as?: keyof JSX.IntrinsicElements;
  href?: string | undefined;
  tooltipControlProps?: Omit<TooltipControlProps, 'ref' | 'children'>;
  /** Told at each change of the label's size or text. */
  onOverflow?: (report: { target: HTMLElement; isOverflowing: boolean }) => void;
}

/** A text that is cut where there is no room, and shown whole in a tooltip then. */
export function InlineListLabel({
  as = 'span',
  tooltipControlProps,
  onOverflow,
  onPointerEnter,
  onPointerLeave,
  onFocus,
  onBlur,
  className,
  children,
  ...others
}: InlineListLabelProps) {
  const textRef = useRef<HTMLSpanElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const isOverflowing = useIsCutOff(textRef, (isCutOff) => {
    if (textRef.current) onOverflow?.({ target: textRef.current, isOverflowing: isCutOff });
  });
  const isInteractive = as === 'a' || as === 'button';

  function show(isShown: boolean) {
    // Also one that has found room meanwhile closes, or it would open by itself when cut again.
    setIsOpen(isShown && isOverflowing);
  }

  return createElement(
    as,
    {
      ...(as === 'button' && { type: 'button' }),
      ...others,
      onPointerEnter: (event: PointerEvent<HTMLElement>) => {
        show(true);
        onPointerEnter?.(event);
      },
      onPointerLeave: (event: PointerEvent<HTMLElement>) => {
        show(false);
        onPointerLeave?.(event);
      },
      onFocus: (event: FocusEvent<HTMLElement>) => {
        show(true);
        onFocus?.(event);
      },
      onBlur: (event: FocusEvent<HTMLElement>) => {
        show(false);
        onBlur?.(event);
      },
      className: joinClasses('tvm-InlineList-label', styles.label({ isInteractive }), className),
    },
    <span ref={textRef} className={styles.labelText}>
      {children}
    </span>,
    isOverflowing && (
      <TooltipControl
        triggerRef={textRef}
        open={isOpen}
        placement="top"
        isPortaled
        auto
        shouldReturnFocus={false}
        openDelay={250}
        variant="basic"
        {...tooltipControlProps}
      >
        {children}
      </TooltipControl>
    ),
  );
}
InlineListLabel.displayName = 'InlineList.Label';
