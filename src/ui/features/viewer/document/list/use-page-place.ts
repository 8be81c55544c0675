/*
 * Ties the scroll offset of the viewport to a page number, in both directions. The ref "latest"
 * holds the newest places, page and offsets, so that the scroll listener and the cleanup can read
 * them without being set up again at each render. Layout effects restore the last look on opening
 * and correct the offset after a change of scale, before anything is painted. Scroll events update
 * the ref and, throttled, the state; page requests from the store are turned into an offset and
 * dropped at the next scroll.
 */
import { type RefObject, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { DocMetadata } from '../../queries/document-data.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import { useViewerStore, useViewerValue } from '../../state/viewer-store.ts';
import { type PageRequest, pageRequestOf } from '../document-state.ts';
import { keepLook, lastLookAt } from '../last-look.ts';
import { throttle } from '../throttle.ts';
import {
  anchorAt,
  currentPageAt,
  type PagePlaces,
  placeOfAnchor,
  placePages,
} from './page-places.ts';

interface PagePlaceOptions {
  viewport: RefObject<HTMLElement | null>;
  previewKey: PreviewKey;
  dimensions: DocMetadata['dimensions'];
  scale: number;
  onPageChange: (pageIndex: number) => void;
}

interface PagePlace {
  places: PagePlaces;
  current: number;
  /** The last page at which the user has not just passed by. */
  rested: number;
}

/** Follows where the user scrolls to, keeps the place when the scale changes, and goes where others ask for. */
export function usePagePlace(options: PagePlaceOptions): PagePlace {
  const { viewport, previewKey, dimensions, scale, onPageChange } = options;
  const store = useViewerStore();
  const places = useMemo(() => placePages(dimensions, scale), [dimensions, scale]);
  // Read once, so that the first render already draws the pages around the restored place. A kept
  // page 9 in a document of 5 pages becomes 4, and an empty document gives 0.
  const [start] = useState(() =>
    Math.max(0, Math.min(lastLookAt(previewKey).page ?? 0, dimensions.length - 1)),
  );
  const [current, setCurrent] = useState(start);
  const [rested, setRested] = useState(start);
  const latest = useRef({ places, current, onPageChange, top: 0, left: 0 });
  useLayoutEffect(() => {
    Object.assign(latest.current, { current, onPageChange });
  });

  useLayoutEffect(() => {
    const element = viewport.current;
    const { top, left = 0 } = lastLookAt(previewKey);
    if (element && top) {
      element.scrollTop = placeOfAnchor(latest.current.places, top);
      element.scrollLeft = left * latest.current.places.width;
    }
    // Uses the remembered offsets, as the element may be gone by now. At the very top, undefined
    // is written on purpose: it replaces an older anchor when keepLook merges the parts.
    return () => {
      const { places: last, top: lastTop, left: lastLeft } = latest.current;
      keepLook(previewKey, {
        top: lastTop > 0 ? anchorAt(last, lastTop) : undefined,
        left: last.width > 0 ? lastLeft / last.width : 0,
      });
    };
  }, [viewport, previewKey]);

  // The list already has its new height here, so the new offset is within reach. On opening, both
  // places are the same object and nothing moves.
  useLayoutEffect(() => {
    const element = viewport.current;
    const { places: before, top, left } = latest.current;
    latest.current.places = places;
    if (!element || before === places) return;
    const [width, height] = [element.clientWidth, element.clientHeight];
    // The begin stays the begin; elsewhere the middle of the screen keeps its line.
    const middle = anchorAt(before, top + height / 2);
    // A page of 800 at scale 1 begins at 24. With top 124 and a screen of 600, the middle is at
    // 424, a share of 0.5. At scale 2 that line is at 824, so scrollTop becomes 524.
    if (top > 0) element.scrollTop = placeOfAnchor(places, middle) - height / 2;
    // Pages that fitted the screen are centred when they outgrow it. Otherwise the line in the
    // middle stays: left 200 on a screen of 800 and a width of 1000 gives 0.6.
    const share = before.width > width ? (left + width / 2) / before.width : 0.5;
    element.scrollLeft = share * places.width - width / 2;
    // Read back, as the browser limits offsets to what can be scrolled.
    latest.current.top = element.scrollTop;
    latest.current.left = element.scrollLeft;
  }, [viewport, places]);

  useEffect(() => {
    const element = viewport.current;
    if (!element) return;
    // After a jump from page 2 to 30, current becomes 30 at once but rested stays 2. The look
    // called again finds 30 unchanged and only then sets rested.
    const look = throttle(() => {
      const { places: now, current: last, onPageChange: tell } = latest.current;
      const page = currentPageAt(now, element.scrollTop, element.clientHeight);
      // Who goes on by more than a page until the next look sees none of them.
      if (Math.abs(page - last) <= 1) setRested(page);
      else look.call();
      if (page === last) return;
      // Set without waiting for the render, so that the next look compares with this page.
      latest.current.current = page;
      setCurrent(page);
      tell(page);
    });
    const follow = () => {
      latest.current.top = element.scrollTop;
      latest.current.left = element.scrollLeft;
      // Once the list has moved, the request is done. If it stayed, the next change of scale would
      // pull the user back to it.
      store.set(pageRequestOf(previewKey), undefined);
      look.call();
    };
    element.addEventListener('scroll', follow, { passive: true });
    return () => {
      element.removeEventListener('scroll', follow);
      look.cancel();
    };
  }, [viewport, store, previewKey]);

  const request = useViewerValue(pageRequestOf(previewKey));
  useEffect(() => {
    const element = viewport.current;
    // A page that has no place yet leaves the request waiting; new places run the effect again.
    if (!element || !request || places.tops[request.pageIndex] === undefined) return;
    element.scrollTop = placeOfRequest(request, places, scale, element.clientHeight);
  }, [viewport, request, places, scale]);
  return { places, current, rested };
}

/** Pixels that stay free above a page. */
const space = 12;

function placeOfRequest(
  { pageIndex, offset }: PageRequest,
  { tops, heights }: PagePlaces,
  scale: number,
  viewportHeight: number,
): number {
  const top = tops[pageIndex] ?? 0;
  // An absolute offset is in page units and needs the scale; the other is a share of the height,
  // so 0.5 is the middle of the page. Without an offset, or with 0, the page's top is shown with a
  // little space above.
  const middle =
    offset?.offsetType === 'absolute'
      ? offset.centerOnYOffset * scale
      : (offset?.centerOnYPercentageOffset ?? 0) * (heights[pageIndex] ?? 0);
  return middle ? top + middle - viewportHeight / 2 : top - space;
}
