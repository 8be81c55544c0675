/**
 * Called when a click takes away or covers what was clicked. The rest of a double click isn't meant for
 * what stands there now.
 *
 * @param onDoubleClick when two clicks mean something else than one
 */
export function holdDoubleClick(onDoubleClick?: () => void): void {
  const end = new AbortController();
  const hold = (event: MouseEvent) => {
    if (event.detail < 2) {
      end.abort();
      return;
    }
    event.preventDefault();
    // Others listen on the document for clicks outside of what has just opened.
    event.stopImmediatePropagation();
    if (event.type === 'click' && event.detail === 2) onDoubleClick?.();
  };
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    document.addEventListener(type, hold, { capture: true, signal: end.signal });
  }
}
