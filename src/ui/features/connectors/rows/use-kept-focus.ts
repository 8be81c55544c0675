import { type FocusEvent, useEffect, useRef } from 'react';

/** What had the keyboard last among the actions of an app. */
let last: { app: string; element: Element } | undefined;

/**
 * Leaves the keyboard with an app when the button that had it goes: another takes its place, or the
 * whole row moves to another list. Also when the dialog that the button had opened is closed.
 */
export function useKeptFocus(app: string) {
  const ref = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    const isLost = last?.app === app && !last.element.isConnected;
    if (!isLost || document.activeElement !== document.body) return;
    // The first may be a mere sign that all is well.
    [...(ref.current?.querySelectorAll('button') ?? [])].at(-1)?.focus({ preventScroll: true });
  });
  const onFocus = ({ target, currentTarget }: FocusEvent) => {
    // Menus and dialogs stand elsewhere in the document.
    if (currentTarget.contains(target)) last = { app, element: target };
  };
  return { ref, onFocus };
}
