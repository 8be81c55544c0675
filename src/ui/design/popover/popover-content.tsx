/*
 * Draws the dialog of a popover with its padded surface, close button and arrow, and hands the
 * elements to the shared context through its setters. The body registers itself in the same way,
 * which stops the surface around it from scrolling, so that only one of the two does. Key and
 * pointer handlers are built from the context on each render and chained with those of the caller.
 * They close the popover, keep the Tab key inside, or let it go on into the page when the popover
 * opens by hover.
 */
import type { ComponentPropsWithRef, CSSProperties, HTMLAttributes, KeyboardEvent } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { chainHandlers } from '../element/chain-handlers.ts';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { tabbableElements } from '../element/tabbable-elements.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { keepTabInside } from '../modal/use-modal-focus.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './popover.css.ts';
import { type PopoverContextValue, usePopover } from './popover-context.ts';

export interface PopoverContentProps extends HTMLAttributes<HTMLElement> {
  /** The only child is the dialog, with a look of its own. */
  asChild?: boolean;
  /** Pixels or a length. It never gets higher than the window has room for. */
  maxHeight?: CSSProperties['maxHeight'];
  /**
   * Like both heights, it goes to the surface and has no effect with `asChild`.
   */
  maxWidth?: CSSProperties['maxWidth'];
  minHeight?: CSSProperties['minHeight'];
}

/** The panel, a dialog for assistive technology: name it by `aria-label` or `aria-labelledby`. */
export function PopoverContent({
  asChild = false,
  maxHeight,
  maxWidth,
  minHeight,
  className,
  style,
  children,
  ...others
}: PopoverContentProps) {
  const popover = usePopover('Popover.Content');
  const { availableHeight, closePopover, withCloseButton } = popover;
  const handlers = contentHandlers(popover);
  // The caller's attributes come first, so they cannot replace the role or the `tabIndex` below.
  // With -1 a script can focus the dialog, as `PopoverBox` does, but the Tab key does not stop at
  // it.
  const props = {
    ...others,
    ref: popover.setContainerEl,
    tabIndex: -1,
    role: 'dialog',
    'aria-modal': true,
    onKeyDown: chainHandlers(handlers.onKeyDown, others.onKeyDown),
    onPointerEnter: chainHandlers(handlers.onPointerEnter, others.onPointerEnter),
    onPointerLeave: chainHandlers(handlers.onPointerLeave, others.onPointerLeave),
  };
  // The child replaces the whole panel: it gets no padding variables, height limit, close button
  // or arrow from here.
  if (asChild) {
    return (
      <Slot {...props} className={className} style={style}>
        {children}
      </Slot>
    );
  }
  // The padding variables are spread after the caller's style, so they win over the same names in
  // it.
  return (
    <div
      {...props}
      className={joinClasses('tvm-Popover-content', className, styles.content)}
      style={{ ...style, ...inlineVars(paddingOf(popover)) }}
    >
      <div
        className={styles.surface({ isScrolling: popover.bodyEl === null })}
        style={{
          maxWidth,
          minHeight,
          maxHeight: smallerLength(maxHeight, availableHeight),
        }}
      >
        {children}
      </div>
      {withCloseButton && (
        <IconButton
          variant="borderless"
          shape="standard"
          size="medium"
          aria-label={withCloseButton}
          onClick={() => closePopover()}
          className={styles.closeButton}
        >
          <UIIcon src={Close} />
        </IconButton>
      )}
      {popover.withArrow && (
        <span ref={popover.setArrowEl} className={joinClasses('tvm-Popover-arrow', styles.arrow)} />
      )}
    </div>
  );
}
PopoverContent.displayName = 'Popover.Content';

/** The part of the content that scrolls, between what stays in place. */
export function PopoverBody({ ref, className, ...others }: ComponentPropsWithRef<'div'>) {
  const { setBodyEl } = usePopover('Popover.Body');
  return (
    <div
      {...others}
      ref={useMergedRef(ref, setBodyEl)}
      className={joinClasses('tvm-Popover-body', styles.body, className)}
    />
  );
}
PopoverBody.displayName = 'Popover.Body';

function contentHandlers({
  open,
  triggerStrategy,
  trapFocus,
  containerEl,
  triggerEl,
  isHoveringContent,
  closePopover,
  queueClose,
}: PopoverContextValue) {
  const isByHover = triggerStrategy === 'hover';
  return {
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      // A word that is being written has the keys to itself.
      if (event.nativeEvent.isComposing) return;
      if (event.key === 'Escape' && open) {
        // A dialog around it stays open.
        event.preventDefault();
        event.stopPropagation();
        closePopover();
      }
      if (!open) return;
      // `leadBack` has already moved the focus when it answers true. The close gets `false`, or
      // the trigger would take the focus away from the element just reached.
      if (trapFocus) keepTabInside(containerEl, event);
      else if (isByHover && leadBack(containerEl, triggerEl, event)) closePopover(false);
    },
    onPointerEnter() {
      if (isByHover && open) isHoveringContent.current = true;
    },
    onPointerLeave() {
      if (!isByHover) return;
      // Cleared before the close is queued, so that whoever reads it from then on finds the
      // pointer gone.
      isHoveringContent.current = false;
      queueClose();
    },
  };
}

/**
 * The content stands at the end of the document, where the Tab key would begin anew: it goes on from the
 * trigger, which has led here. Answers whether it has left the content.
 */
function leadBack(
  container: HTMLElement | null,
  trigger: Element | null,
  event: KeyboardEvent<HTMLElement>,
): boolean {
  // A trigger that is no `HTMLElement`, such as an SVG element, leaves the Tab key to the browser.
  if (event.key !== 'Tab' || !container || !(trigger instanceof HTMLElement)) return false;
  const stops = tabbableElements(container);
  // Shift and Tab leave from the first stop, Tab alone from the last. Between them the browser
  // moves the focus. Without any stop each Tab leaves at once.
  const isAtEnd = event.target === (event.shiftKey ? stops[0] : stops.at(-1));
  if (stops.length > 0 && !isAtEnd) return false;
  // Without the content's own stops the neighbours of the trigger are those of the page, also
  // where the content is not portaled.
  const others = tabbableElements(document.body).filter((element) => !container.contains(element));
  // With the stops Trigger and Elsewhere this is 0: Tab goes on to index 1, Elsewhere, and with
  // Shift it goes back to index 0, the trigger itself. A trigger with several controls counts by
  // its last one.
  const last = others.findLastIndex((element) => trigger.contains(element));
  const next = event.shiftKey ? others[last] : others[last + 1];
  // Nothing follows the trigger: the browser handles the key, and the popover is not closed here.
  if (!next) return false;
  event.preventDefault();
  next.focus();
  return true;
}

/** Pixels. */
const spacings = { none: 0, small: 8, medium: 12, large: 16 };

/**
 * Each default may use the ones before it, so the order matters. With `spacing` small, `paddingX`
 * 20 and `paddingTop` 0 the result is 0, 20, 8 and 20 pixels from the top clockwise: a 0 counts as
 * given.
 */
function paddingOf({
  spacing = 'none',
  paddingX = spacings[spacing],
  paddingY = spacings[spacing],
  paddingTop = paddingY,
  paddingBottom = paddingY,
  paddingLeft = paddingX,
  paddingRight = paddingX,
}: PopoverContextValue) {
  return {
    [styles.paddingTop]: `${paddingTop}px`,
    [styles.paddingRight]: `${paddingRight}px`,
    [styles.paddingBottom]: `${paddingBottom}px`,
    [styles.paddingLeft]: `${paddingLeft}px`,
  };
}

/**
 * Leaves the comparison to CSS, as the wanted length may have any unit: 300 and 420 give
 * `min(300px, 420px)`, and `50vh` gives `min(50vh, 420px)`. If one is missing the other holds, and
 * without both there is no limit.
 */
function smallerLength(
  wanted: CSSProperties['maxHeight'],
  available: number | undefined,
): CSSProperties['maxHeight'] {
  if (wanted === undefined || available === undefined) return wanted ?? available;
  return `min(${typeof wanted === 'number' ? `${wanted}px` : wanted}, ${available}px)`;
}
