/*
 * Watches the document's selection and describes it when it lies within one page. Events merely
 * schedule a read for the next frame; the read checks both ends, then collects the text and its
 * rectangles in window coordinates. The layer passed in serves to find the page and the scrolling
 * element around it.
 */
import { type RefObject, useEffect, useState } from 'react';
import { selectedPageText } from '../text/copy-text.ts';
import type { SelectedText } from './text-highlighter.ts';

/** The text that the user has selected on a page; undefined while the mouse selects, and when it spans pages. */
export function useSelectedText(
  layer: RefObject<HTMLElement | null>,
  pageIndex: number,
): SelectedText | undefined {
  const [selected, setSelected] = useState<SelectedText>();
  useEffect(() => {
    // Kept in the effect, not in state, since their changes need no render.
    let [isDown, frame] = [false, 0];
    const read = () => {
      // Several events before the next frame lead to one read.
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => setSelected(readSelection(layer.current, pageIndex)));
    };
    const listeners = new AbortController();
    const { signal } = listeners;
    const begin = () => {
      isDown = true;
    };
    document.addEventListener('mousedown', begin, { signal });
    // Dragging changes the selection many times; those changes are passed over and the release of
    // the button reads the result. Selections made by keyboard or script are read right away.
    document.addEventListener('selectionchange', () => isDown || read(), { signal });
    document.addEventListener(
      'mouseup',
      () => {
        isDown = false;
        read();
      },
      { signal },
    );
    return () => {
      // Removes all three listeners at once; the pending frame needs a cancellation of its own.
      listeners.abort();
      cancelAnimationFrame(frame);
    };
  }, [layer, pageIndex]);
  return selected;
}

function readSelection(layer: HTMLElement | null, pageNumber: number): SelectedText | undefined {
  const selection = getSelection();
  const page = layer?.closest<HTMLElement>('[data-index]');
  if (!layer || !page || !selection || selection.isCollapsed) return undefined;
  const { anchorNode, focusNode } = selection;
  // Both ends must lie in this page, so a selection that runs on to the next page counts for
  // neither.
  if (!page.contains(anchorNode) || !page.contains(focusNode)) return undefined;
  const text = selectedPageText(selection, page);
  const range = selection.getRangeAt(0);
  const selectionBounds = range.getBoundingClientRect();
  // A selection without area gives the menu nothing to stand beside.
  if (!text || selectionBounds.width * selectionBounds.height === 0) return undefined;
  const { clientWidth = 0, clientHeight = 0 } = layer.closest('[data-preview-viewport]') ?? {};
  return {
    text,
    selectionBounds,
    page: { bounds: layer.getBoundingClientRect(), pageNumber },
    selectionAreas: [...range.getClientRects()],
    viewport: { width: clientWidth, height: clientHeight },
  };
}
