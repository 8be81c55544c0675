import { useEffect } from 'react';
import type { PopoverContextValue } from './popover-context.ts';

/** Closes a popover by the Escape key also when the focus is neither in it nor on its trigger. */
export function usePopoverEscape({
  open,
  onToggle,
  triggerStrategy,
  triggerEl,
  containerEl,
  closePopover,
}: PopoverContextValue): void {
  const canClose = open && onToggle !== undefined;
  useEffect(() => {
    if (!canClose) return;
    function closeByKey(event: KeyboardEvent) {
      if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
      const { target } = event;
      const isOwn = (element: Element | null) =>
        target instanceof Node && element?.contains(target);
      // The popover and its trigger hear the key themselves, and so does a dialog above them.
      if (isOwn(triggerEl) || isOwn(containerEl) || triggerEl?.closest('[inert]')) return;
      if (triggerStrategy === 'hover') {
        // As a tooltip it closes along with what the key is for.
        closePopover(false);
        return;
      }
      event.preventDefault();
      event.stopPropagation();
      closePopover();
    }
    // After the element with the focus, before dialogs, which listen on the document.
    document.body.addEventListener('keydown', closeByKey);
    return () => document.body.removeEventListener('keydown', closeByKey);
  }, [canClose, triggerStrategy, triggerEl, containerEl, closePopover]);
}
