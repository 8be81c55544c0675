import type { KeyboardEvent } from 'react';

/** How much of the height of the messages a key moves: what was at the edge can still be seen. */
const step = 0.875;

/** Who writes needn't leave the field to read further up, unless the text itself is longer than the field. */
export function turnPages(event: KeyboardEvent, scroller: HTMLElement | null): void {
  const { key, target, altKey, ctrlKey, metaKey, shiftKey } = event;
  if (!scroller || (key !== 'PageUp' && key !== 'PageDown')) return;
  if (altKey || ctrlKey || metaKey || shiftKey || event.defaultPrevented) return;
  if (!(target instanceof HTMLTextAreaElement) || target.scrollHeight > target.clientHeight) return;
  event.preventDefault();
  scroller.scrollTop += scroller.clientHeight * (key === 'PageUp' ? -step : step);
}
