import {
  type KeyboardEvent,
  type RefObject,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { tabbableElements } from '../element/tabbable-elements.ts';
import { addModal, isTopmostModal } from './open-modals.ts';
import { findOpener, OpenerContext } from './opener.ts';

export interface ModalFocusOptions {
  overlayRef: RefObject<HTMLElement | null>;
  dialogRef: RefObject<HTMLElement | null>;
  shouldFocus: boolean;
  onOpened: (overlay: HTMLElement) => void;
  onClosed: () => void;
}

/** Milliseconds in which a field of a new view may take the focus. */
const graceMs = 200;

/** Moves the focus into a dialog that appears, and back to where it came from when that goes. */
export function useModalFocus({
  overlayRef,
  dialogRef,
  shouldFocus,
  onOpened,
  onClosed,
}: ModalFocusOptions): void {
  // A field of the dialog may take the focus as soon as it is there.
  const windowOpener = useContext(OpenerContext);
  const [opener] = useState(() => findOpener() ?? windowOpener);
  const eagerField = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const focused = document.activeElement;
    if (focused instanceof HTMLElement && dialogRef.current?.contains(focused)) {
      eagerField.current = focused;
    }
  }, [dialogRef]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it opens once, with what it has then
  useEffect(() => {
    const overlay = overlayRef.current;
    if (!overlay) return;
    let isGone = false;
    let close = () => {};
    // A menu that opened the dialog gives the focus back to its trigger first.
    queueMicrotask(() => {
      if (isGone) return;
      const dialog = dialogRef.current;
      const focused = document.activeElement;
      const hasFocus = dialog?.contains(focused) ?? false;
      const isKept = !hasFocus && focused !== document.body && !focused?.closest('[role="menu"]');
      const remove = addModal(overlay, isKept ? focused : opener);
      if (!hasFocus) {
        // Also where the dialog itself wants no focus: a menu has taken it from the field.
        const target = eagerField.current ?? (shouldFocus ? dialog : null);
        target?.focus({ preventScroll: true });
      }
      onOpened(overlay);
      const stopKeeping = dialog && keepLostFocus(dialog, overlay);
      close = () => {
        stopKeeping?.();
        remove();
        onClosed();
      };
    });
    return () => {
      isGone = true;
      close();
    };
  }, []);
}

/**
 * A view that gives way to the next one takes the focus along, and screen readers would fall silent: the
 * dialog gets it, unless something of the new view does.
 */
function keepLostFocus(dialog: HTMLElement, overlay: HTMLElement): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const look = () => {
    const isLost = document.activeElement === document.body && isTopmostModal(overlay);
    if (isLost) dialog.focus({ preventScroll: true });
  };
  const observer = new MutationObserver(() => {
    if (document.activeElement !== document.body) return;
    clearTimeout(timer);
    timer = setTimeout(look, graceMs);
  });
  observer.observe(dialog, { childList: true, subtree: true });
  return () => {
    observer.disconnect();
    clearTimeout(timer);
  };
}

/** Lets the Tab key go round inside the dialog. */
export function keepTabInside(dialog: HTMLElement | null, event: KeyboardEvent): void {
  // What the dialog opened elsewhere in the document has an order of its own.
  if (event.key !== 'Tab' || !dialog?.contains(event.target as Node)) return;
  const stops = tabbableElements(dialog);
  const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
  const isAtEnd = event.target === from || (event.shiftKey && event.target === dialog);
  if (stops.length > 0 && !isAtEnd) return;
  event.preventDefault();
  to?.focus();
}
