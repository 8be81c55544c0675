/**
 * Called when a click takes away or covers what was clicked. The rest of a double click isn't meant for
 * what stands there now.
 */
export function holdDoubleClick(): void {
  const end = new AbortController();
  const hold = (event: MouseEvent) => {
    if (event.detail < 2) {
      end.abort();
      return;
    }
    event.preventDefault();
    // Others listen on the document for clicks outside of what has just opened.
    event.stopImmediatePropagation();
  };
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    document.addEventListener(type, hold, { capture: true, signal: end.signal });
  }
}
