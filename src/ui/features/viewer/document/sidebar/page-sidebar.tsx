/*
 * Draws a scrolling list of page thumbnails, but only those near the visible part. Places are
 * computed once for all pages from their dimensions; scrolling and resizing turn them into a
 * visible range, and the range into a slice to render. The current page comes from outside: a key
 * or a click only calls onPageChange, and an effect scrolls the list when the current page has
 * moved out of view.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { type DocMetadata, documentContentOf } from '../../queries/document-data.ts';
import { pageThumbnailUrl } from '../../queries/document-pages-query.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import { useCurrentDocPageIndex } from '../document-state.ts';
import { scrollInterval, throttle } from '../throttle.ts';
import { DocSidebarThumbnail } from './doc-sidebar-thumbnail.tsx';
import * as styles from './page-sidebar.css.ts';
import { placeThumbnails, visibleThumbnails } from './thumbnail-places.ts';

/** Beyond those on screen. */
const moreThumbnails = 10;

export interface PageSidebarProps {
  dimensions: DocMetadata['dimensions'];
  previewMetadata: PreviewState;
  /** Called when the user wants to see that page. */
  onPageChange: (pageIndex: number) => void;
}

/** Small pictures of all pages. The arrow keys go through them. */
export function PageSidebar({ dimensions, previewMetadata, onPageChange }: PageSidebarProps) {
  const intl = useIntl();
  const ref = useRef<HTMLElement>(null);
  const current = useCurrentDocPageIndex();
  const [isFocused, setIsFocused] = useState(false);
  const places = useMemo(() => placeThumbnails(dimensions), [dimensions]);
  // Empty until the first measurement, so the first render draws pages 0 to 9 at most.
  const [[first, end], setVisible] = useState<readonly [number, number]>([0, 0]);

  // A layout effect, so that the range is measured and drawn again before the browser paints. It
  // starts over when the places change, since look would go on measuring with the old ones.
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const look = () => {
      const next = visibleThumbnails(places, element.scrollTop, element.clientHeight);
      // Returning the same tuple lets React skip the render; a fresh one with equal numbers would
      // cause one at each look.
      setVisible((last) => (last[0] === next[0] && last[1] === next[1] ? last : next));
    };
    const throttled = throttle(look);
    look();
    const observer = new ResizeObserver(look);
    observer.observe(element);
    element.addEventListener('scroll', throttled.call, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', throttled.call);
      throttled.cancel();
    };
  }, [places]);

  // The page the list has last followed. It starts at 0 because an unscrolled list shows that page
  // already.
  const last = useRef(0);
  useEffect(() => {
    if (last.current === current) return;
    // Who flies through the pages sees no small pictures either.
    const timer = setTimeout(() => {
      // Set only once the timer runs: a page change within the 50 milliseconds clears the timer,
      // and going back to the page followed last needs no scrolling at all.
      last.current = current;
      const element = ref.current;
      const top = places.tops[current];
      if (!element || top === undefined) return;
      const [from, to] = visibleThumbnails(places, element.scrollTop, element.clientHeight);
      // A page already in the range leaves the list where the user has scrolled it. The end is
      // exclusive, hence >=.
      if (current < from || current >= to) element.scrollTop = top;
    }, scrollInterval);
    return () => clearTimeout(timer);
  }, [places, current]);

  const handleKey = (event: KeyboardEvent) => {
    const page = {
      ArrowUp: current - 1,
      ArrowDown: current + 1,
      Home: 0,
      End: places.tops.length - 1,
    };
    const target = Object.entries(page).find(([key]) => key === event.key)?.[1];
    // Other keys and those with Ctrl, Meta or Alt pass through untouched.
    if (target === undefined || event.ctrlKey || event.metaKey || event.altKey) return;
    event.preventDefault();
    event.stopPropagation();
    // At the first page ArrowUp gives -1, which has no top, so no page is asked for. The key is
    // used up all the same and doesn't scroll the list.
    if (places.tops[target] !== undefined) onPageChange(target);
  };
  const { image_url_tmpl: template = '', supported_widths: widths } =
    documentContentOf(previewMetadata) ?? {};
  const from = Math.max(0, first - moreThumbnails);
  return (
    <nav
      ref={ref}
      className={styles.sidebar}
      aria-label={intl.formatMessage({ id: 'HzLiwF', defaultMessage: 'Document Sidebar' })}
    >
      <section
        className={styles.list}
        style={{ height: places.height }}
        aria-label={intl.formatMessage({ id: 'J/2gSB', defaultMessage: 'Page list' })}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys go through the links in it
        tabIndex={0}
        onFocus={() => setIsFocused(true)}
        onBlur={(event) => setIsFocused(event.currentTarget.contains(event.relatedTarget))}
        onKeyDown={handleKey}
      >
        {dimensions.slice(from, end + moreThumbnails).map(([width, height], offset) => {
          // The offset counts within the slice: with 25 as the first visible page the slice starts
          // at 15, and its first entry is page 15.
          const index = from + offset;
          return (
            <DocSidebarThumbnail
              key={index}
              index={index}
              top={places.tops[index] ?? 0}
              aspectRatio={height / width}
              url={template && pageThumbnailUrl(template, index, widths)}
              isSelected={index === current}
              isSidebarFocused={isFocused}
              onClick={onPageChange}
            />
          );
        })}
      </section>
    </nav>
  );
}
