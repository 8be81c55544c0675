import { type FocusEvent, useEffect, useRef } from 'react';

/** What had the keyboard last among the actions of an app. */
let last: { app: string; element: Element } | undefined;

/**
 * Leaves the keyboard with an app when the button that had it is busy or goes: another takes its place,
 * or the whole row moves to another list. Also when the dialog that the button had opened is closed.
 */
export function useKeptFocus(app: string) {
  const ref = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    if (last?.app !== app || document.activeElement !== document.body) return;
    if (last.element.isConnected && !last.element.matches(':disabled')) return;
    // The first may be a mere sign that all is well.
    const buttons = ref.current?.querySelectorAll<HTMLElement>('button:enabled') ?? [];
    [...buttons].at(-1)?.focus({ preventScroll: true });
  });
  const onFocus = ({ target, currentTarget }: FocusEvent) => {
    // Menus and dialogs stand elsewhere in the document.
    if (currentTarget.contains(target)) last = { app, element: target };
  };
  return { ref, onFocus };
}
