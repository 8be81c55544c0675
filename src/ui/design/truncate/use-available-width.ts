import { useEffect, useLayoutEffect, useState } from 'react';

export interface AvailableWidthOptions {
  element: HTMLElement | null;
  /** Takes the room that the parent has left over instead of the element's own width. */
  observeParent: boolean;
  /** A length of the style sheet that bounds the parent's room as well. */
  maxWidth: string | number | undefined;
  /** Nobody asks for the width, so nothing is measured. */
  isNeeded: boolean;
}

/** Milliseconds: a window that is being resized reports many sizes in a row. */
const restAfterResize = 10;

/** The pixels that a text may take; 0 until they have been measured. */
export function useAvailableWidth({
  element,
  observeParent,
  maxWidth,
  isNeeded,
}: AvailableWidthOptions): number {
  const [width, setWidth] = useState(0);
  const parent = element?.parentElement ?? null;

  useLayoutEffect(() => {
    if (!element || !isNeeded) return;
    setWidth(widthFor(element, observeParent ? parent : null, maxWidth));
  }, [element, parent, observeParent, maxWidth, isNeeded]);

  useEffect(() => {
    if (!element || !isNeeded) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const observer = new ResizeObserver(() => {
      clearTimeout(timer);
      timer = setTimeout(
        () => setWidth(widthFor(element, observeParent ? parent : null, maxWidth)),
        restAfterResize,
      );
    });
    observer.observe(element);
    if (observeParent && parent) observer.observe(parent);
    return () => {
      clearTimeout(timer);
      observer.disconnect();
    };
  }, [element, parent, observeParent, maxWidth, isNeeded]);

  return width;
}

function widthFor(
  element: HTMLElement,
  parent: HTMLElement | null,
  maxWidth: string | number | undefined,
): number {
  if (!parent) return element.getBoundingClientRect().width;
  const style = getComputedStyle(parent);
  const siblings = [...parent.children].filter((child) => child !== element);
  const taken = siblings.reduce((sum, sibling) => sum + outerWidth(sibling), 0);
  const gap = pixels(style.columnGap) * siblings.length;
  const room =
    parent.clientWidth - pixels(style.paddingLeft) - pixels(style.paddingRight) - taken - gap;
  if (maxWidth === undefined) return room;
  // The browser has turned every length but a percentage into pixels.
  const limit = getComputedStyle(element).maxWidth;
  return limit.endsWith('px') ? Math.min(room, pixels(limit)) : room;
}

function outerWidth(element: Element): number {
  const { marginLeft, marginRight } = getComputedStyle(element);
  return element.getBoundingClientRect().width + pixels(marginLeft) + pixels(marginRight);
}

/** 0 for "normal", "auto" and the like. */
function pixels(length: string): number {
  return Number.parseFloat(length) || 0;
}
