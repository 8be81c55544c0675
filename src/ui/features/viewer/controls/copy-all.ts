import type { ClipboardEvent, KeyboardEvent } from 'react';
import { getp } from '#mesh/services.ts';
import { hasCopied } from '#ui/page/copy-text.ts';

/** Ctrl+A takes all of what somebody looks at, and nothing of the page around it. */
export function selectAllWithin(event: KeyboardEvent<HTMLElement>): void {
  const isCommand = (event.ctrlKey || event.metaKey) && !event.shiftKey && !event.altKey;
  const isTyping = event.target instanceof Element && event.target.matches('input, textarea');
  if (!isCommand || event.key.toLowerCase() !== 'a' || isTyping) return;
  event.preventDefault();
  getSelection()?.selectAllChildren(event.currentTarget);
}

/**
 * For what has only the part in view as elements: when all is selected, the rest is copied as well.
 *
 * @returns whether all was selected
 */
export function copyAll(
  event: ClipboardEvent<HTMLElement>,
  readAll: () => Promise<string>,
): boolean {
  if (!isAllSelected(event.currentTarget)) return false;
  event.preventDefault();
  // Not by the page itself, which may copy nothing once the user is in the program where they paste it.
  void hasCopied(readAll().then((text) => getp('platform-actions').copyToClipboard(text)));
  return true;
}

function isAllSelected(element: HTMLElement): boolean {
  const selection = getSelection();
  const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined;
  return (
    range?.startContainer === element &&
    range.startOffset === 0 &&
    range.endContainer === element &&
    range.endOffset === element.childNodes.length
  );
}
