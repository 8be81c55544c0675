/*
 * Gives a picture a scrolling room and keeps its scale and scroll position in step. While the size
 * is unknown, the sizer is hidden but still renders its children, so that a picture can load and
 * be measured. With a size, useStartZoom stores the fitting scales and sets a first zoom; the
 * scale comes back through usePreviewScaleFactor and makes the sizer as large as the zoomed
 * picture. After that, useMiddle scrolls the old centre back into the middle.
 */
import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { useTakeLostFocus } from '../controls/use-take-lost-focus.ts';
import {
  fitScaleByPreviewKey,
  fitWidthScaleByPreviewKey,
  usePreviewScaleFactor,
  useSetZoom,
} from '../controls/zoom.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import type { PreviewKey } from '../state/preview-key.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import * as styles from './image.css.ts';
import { imageFitScales, type Size, widthToViewportShare } from './image-fit.ts';

export interface ImageViewportProps {
  previewKey: PreviewKey;
  name: string;
  /** The size of the picture itself, once it's known. */
  size: Size | undefined;
  /** What a host draws around the picture. */
  branding: ReactNode;
  /** Pixels. */
  roomWidth: number;
  roomHeight: number;
  /** @param viewportShare the width of the picture on screen, in "vw" */
  children: (
    viewportShare: number,
    viewport: RefObject<HTMLElement | null>,
    scale: number,
  ) => ReactNode;
}

/** The room in which a picture is seen. What is in the middle stays there when it's made larger. */
export function ImageViewport(props: ImageViewportProps) {
  const { previewKey, name, size, roomWidth, roomHeight, children } = props;
  const viewport = useRef<HTMLElement>(null);
  const sizer = useRef<HTMLDivElement>(null);
  useTakeLostFocus(viewport);
  useStartZoom(previewKey, size, roomWidth, roomHeight);
  const scale = usePreviewScaleFactor();
  // Falsy as long as the size or the scale is missing. A picture of 4000 by 3000 at scale 0.25
  // makes the sizer 1000 by 750.
  const zoomed = size && scale && { width: size.width * scale, height: size.height * scale };
  useMiddle(viewport, sizer, zoomed ? zoomed.width : 0);
  return (
    <section
      ref={viewport}
      className={styles.viewport}
      aria-label={name}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard
      tabIndex={0}
      data-preview-viewport=""
    >
      {props.branding}
      {!zoomed && (
        <div className={styles.spinner}>
          <ViewerLoading />
        </div>
      )}
      <div
        ref={sizer}
        className={styles.sizer}
        data-is-unknown={!zoomed || undefined}
        style={zoomed || undefined}
      >
        {children(widthToViewportShare(zoomed ? zoomed.width : roomWidth), viewport, scale ?? 1)}
      </div>
    </section>
  );
}

/** A small picture is shown as it is, a large one whole. */
function useStartZoom(
  previewKey: PreviewKey,
  size: Size | undefined,
  width: number,
  height: number,
): void {
  const store = useViewerStore();
  const setZoom = useSetZoom();
  // Runs again when the picture's size or the room changes, and then sets the zoom anew. Both
  // scales are stored first, so that what reacts to the zoom finds those of this size.
  useLayoutEffect(() => {
    if (!size) return;
    const { fit, fitWidth } = imageFitScales(size, { width, height });
    store.set(fitScaleByPreviewKey(previewKey), fit);
    store.set(fitWidthScaleByPreviewKey(previewKey), fitWidth);
    // A room of 1048 by 870 leaves 1000 by 750 after the padding. A picture of 400 by 300 would
    // fit at 2.5 and is shown at 1; one of 4000 by 3000 fits at 0.25 and is fitted to the page.
    setZoom(fit > 1 ? { zoomType: 'zoomPercent', newZoom: 1 } : { zoomType: 'fitToPage' });
  }, [store, setZoom, previewKey, size, width, height]);
}

/** @param zoomedWidth pixels of the picture on screen */
function useMiddle(
  viewport: RefObject<HTMLElement | null>,
  sizer: RefObject<HTMLElement | null>,
  zoomedWidth: number,
): void {
  // Shares of the picture, not pixels, so they still hold at another scale. It is a ref because
  // scrolling needs no new render.
  const middle = useRef({ x: 0.5, y: 0.5 });
  useEffect(() => {
    const element = viewport.current;
    if (!element) return;
    const note = () => {
      const picture = sizer.current;
      if (!picture) return;
      // With 1000 pixels of room, a picture 2000 long that starts at 24 and is scrolled by 24 has
      // its share 0.25 in the middle: (24 + 500 - 24) / 2000. A picture that fits counts as
      // centred.
      const share = (scrolled: number, room: number, start: number, length: number) =>
        length > room ? (scrolled + room / 2 - start) / length : 0.5;
      const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = picture;
      middle.current = {
        x: share(element.scrollLeft, element.clientWidth, offsetLeft, offsetWidth),
        y: share(element.scrollTop, element.clientHeight, offsetTop, offsetHeight),
      };
    };
    element.addEventListener('scroll', note, { passive: true });
    return () => element.removeEventListener('scroll', note);
  }, [viewport, sizer]);
  // Turns the share back into a scroll position once the sizer has its new size, and before the
  // browser paints, so no jump is seen. At 4000 pixels the share 0.25 gives 24 + 1000 - 500 = 524.
  useLayoutEffect(() => {
    const [element, picture] = [viewport.current, sizer.current];
    if (!element || !picture || !zoomedWidth) return;
    const { x, y } = middle.current;
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = picture;
    element.scrollLeft = offsetLeft + x * offsetWidth - element.clientWidth / 2;
    element.scrollTop = offsetTop + y * offsetHeight - element.clientHeight / 2;
  }, [viewport, sizer, zoomedWidth]);
}
