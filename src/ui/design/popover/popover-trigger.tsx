/*
 * Draws the element that opens and closes the popover and reports it to the context, where it
 * serves as the anchor unless another one is given. One of three sets of handlers applies: clicks,
 * taps for a hover popover where nothing can hover, or pointer and focus. Where the pointer is and
 * whether focus is being returned are kept in refs of the context, so the handlers read the
 * present value without a new render.
 */
import {
  type FocusEvent,
  type HTMLAttributes,
  type KeyboardEvent,
  type Ref,
  useCallback,
} from 'react';
import { useMediaQuery } from '../breakpoints/media-queries.ts';
import { mergeProps, Slot } from '../element/slot.tsx';
import { tabbableElements } from '../element/tabbable-elements.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { type PopoverContextValue, usePopover } from './popover-context.ts';

export interface PopoverTriggerProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<HTMLElement> | undefined;
  /** The only child is the trigger, instead of a button around the children. */
  asChild?: boolean;
}

/** What opens the popover. */
export function PopoverTrigger({ ref, asChild = false, ...others }: PopoverTriggerProps) {
  const popover = usePopover('Popover.Trigger');
  const canHover = useMediaQuery('(hover: hover)');
  const { setTriggerEl } = popover;
  // Stays the same between renders: React calls a changed ref callback with null and then with the
  // element again, which would set the trigger anew each time.
  const attach = useCallback(
    (trigger: unknown) => setTriggerEl(triggerElement(trigger)),
    [setTriggerEl],
  );
  const own = {
    'aria-haspopup': 'dialog',
    'aria-expanded': popover.open,
    ...triggerHandlers(popover, canHover),
  } as const;
  // A tooltip around the trigger has handlers and a ref of its own.
  const props = { ...mergeProps(own, others), ref: useMergedRef(attach, ref) };
  return asChild ? <Slot {...props} /> : <button type="button" {...props} />;
}
PopoverTrigger.displayName = 'Popover.Trigger';

/**
 * Accepts null, which React passes when the element goes away, and a handle that names its element
 * by `contextElement`. Anything else throws, as there would be nothing to place the popover by.
 */
function triggerElement(trigger: unknown): Element | null {
  if (trigger === null || trigger instanceof Element) return trigger;
  if (typeof trigger === 'object' && trigger && 'contextElement' in trigger) {
    if (trigger.contextElement instanceof Element) return trigger.contextElement;
  }
  throw new Error(
    'Popover.Trigger child must forward to an HTMLElement as its ref, or provide a `contextElement` on the imperative handle.',
  );
}

function triggerHandlers(
  {
    open,
    triggerStrategy,
    containerEl,
    isHoveringTrigger,
    isReturningFocus,
    openPopover,
    closePopover,
    queueClose,
  }: PopoverContextValue,
  canHover: boolean,
): HTMLAttributes<HTMLElement> {
  function closeByKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' || !open) return;
    // A dialog around it stays open.
    event.preventDefault();
    event.stopPropagation();
    // The key was pressed on the trigger or in it, so no focus has to be returned.
    closePopover(false);
  }

  if (triggerStrategy !== 'hover') {
    return { onClick: () => (open ? closePopover() : openPopover()), onKeyDown: closeByKey };
  }
  // The press itself toggles here, as there is no hovering to wait for.
  if (!canHover) {
    return { onPointerDown: () => (open ? closePopover(false) : openPopover()) };
  }
  return {
    onPointerEnter() {
      isHoveringTrigger.current = true;
      openPopover();
    },
    onPointerLeave() {
      isHoveringTrigger.current = false;
      queueClose();
    },
    onFocus() {
      if (!isReturningFocus.current) openPopover();
    },
    onBlur({ relatedTarget, currentTarget }: FocusEvent) {
      // `relatedTarget` is null when the focus goes to no element of the page. Then both tests
      // fail and the popover closes.
      const isWithin =
        currentTarget.contains(relatedTarget) || containerEl?.contains(relatedTarget);
      if (!isWithin) closePopover(false);
    },
    onKeyDown(event) {
      closeByKey(event);
      // Only Tab forwards leads into the content, which may stand far away in the document. With
      // Shift the browser goes back from the trigger as usual.
      if (event.key !== 'Tab' || event.shiftKey || !open || !containerEl) return;
      // A trigger may hold controls of its own, which come first.
      if (event.target !== event.currentTarget) return;
      event.preventDefault();
      // Without a stop inside, the dialog itself takes the focus. Either way `onBlur` finds the
      // new target in the container and does not close.
      (tabbableElements(containerEl)[0] ?? containerEl).focus();
    },
  };
}
