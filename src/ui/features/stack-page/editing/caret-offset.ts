import type { MouseEvent } from 'react';

/**
 * The place in a text that was clicked, so that a field in its stead begins there. Undefined for a
 * button that was pressed by a key.
 */
export function getCaretOffsetFromClick(event: MouseEvent<HTMLElement>): number | undefined {
  if (event.detail === 0) return undefined;
  const position = document.caretPositionFromPoint(event.clientX, event.clientY);
  if (!position || !event.currentTarget.contains(position.offsetNode)) return undefined;
  const before = document.createRange();
  before.setStart(event.currentTarget, 0);
  before.setEnd(position.offsetNode, position.offset);
  return before.toString().length;
}
