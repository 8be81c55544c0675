import type { ClipboardEvent } from 'react';
import type { DocTextBox } from '../../queries/document-data.ts';
import { readableText } from './readable-text.ts';
import { separatorsOf, softHyphen } from './separators.ts';

/** Names what follows the text of an element: a blank, the end of a paragraph, or nothing. */
export const separatorAttribute = 'data-then';

/**
 * What the user has selected on pages, as it was written. The browser's own text would have each line as a
 * paragraph.
 */
export function selectedPageText(selection: Selection | null, pages: Element): string {
  if (!selection || selection.rangeCount === 0) return '';
  const range = selection.getRangeAt(0);
  let text = '';
  for (const line of pages.querySelectorAll(`[${separatorAttribute}]`)) {
    if (!range.intersectsNode(line)) continue;
    const part = document.createRange();
    part.selectNodeContents(line);
    if (range.compareBoundaryPoints(Range.START_TO_START, part) > 0) {
      part.setStart(range.startContainer, range.startOffset);
    }
    if (range.compareBoundaryPoints(Range.END_TO_END, part) < 0) {
      part.setEnd(range.endContainer, range.endOffset);
    }
    const selected = part.toString();
    if (selected) text += selected + (line.getAttribute(separatorAttribute) ?? '');
  }
  return text.replaceAll(softHyphen, '').trim();
}

/** The same for all of a page, whether it is drawn or not. */
export function textOfBoxes(boxes: readonly DocTextBox[]): string {
  const separators = separatorsOf(boxes);
  return boxes
    .map((box, index) => readableText(box) + (separators[index] ?? ''))
    .join('')
    .replaceAll(softHyphen, '')
    .trim();
}

/** For `onCopy` of what holds the pages. */
export function copyPageText(event: ClipboardEvent<HTMLElement>): void {
  const text = selectedPageText(getSelection(), event.currentTarget);
  if (!text) return;
  event.clipboardData.setData('text/plain', text);
  event.preventDefault();
}
