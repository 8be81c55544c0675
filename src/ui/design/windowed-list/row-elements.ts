/**
 * The position of the row around an element. What a row opens elsewhere in the document, such as a
 * menu, is not in it.
 */
export function rowOfElement(
  track: HTMLElement | null,
  target: EventTarget,
): { row: HTMLElement; index: number } | undefined {
  if (!(target instanceof Element) || !track?.contains(target)) return;
  const row = target.closest<HTMLElement>('[data-index]');
  return row?.parentElement === track ? { row, index: Number(row.dataset.index) } : undefined;
}

/** Lets the Tab key that is being pressed go on inside the row, and from there out of the list. */
export function stepOverOtherRows(track: HTMLElement, row: HTMLElement): void {
  const others = [...track.children].filter(
    (child): child is HTMLElement => child instanceof HTMLElement && child !== row && !child.inert,
  );
  for (const other of others) other.inert = true;
  // The browser moves the focus right after the event.
  setTimeout(() => {
    for (const other of others) other.inert = false;
  });
}
