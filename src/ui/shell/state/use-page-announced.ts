import { type RefObject, useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { announce } from '#ui/design/announce/announce.ts';

/** Milliseconds. A page that takes longer is no longer waited for. */
const longestWaitMs = 10_000;
/** Milliseconds. Until the name of a page is known, another text may stand there. */
const settledMs = 300;

/**
 * Has screen readers say which page has come: the control that led there has gone with the last one, or
 * stays as it was.
 */
export function usePageAnnounced(pageRef: RefObject<HTMLElement | null>): void {
  const { pathname, search } = useLocation();
  const lastHeading = useRef<string>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each place
  useEffect(() => {
    const page = pageRef.current;
    if (!page) return;
    const isFirst = lastHeading.current === undefined;
    let seen: string | undefined;
    let settling: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      const element = page.querySelector('h1, h2');
      // Where a name is being written, its field says it.
      const isWritten = element?.querySelector('input, textarea');
      const heading = isWritten ? undefined : element?.textContent.trim();
      if (heading === seen) return;
      seen = heading;
      clearTimeout(settling);
      if (!heading || heading === lastHeading.current) return;
      settling = setTimeout(() => {
        stop();
        lastHeading.current = heading;
        // The window's own name has been read just now.
        if (!isFirst) announce(heading);
      }, settledMs);
    };
    const observer = new MutationObserver(look);
    const timer = setTimeout(() => observer.disconnect(), longestWaitMs);
    const stop = () => {
      observer.disconnect();
      clearTimeout(timer);
      clearTimeout(settling);
    };
    observer.observe(page, { childList: true, characterData: true, subtree: true });
    look();
    return stop;
  }, [pageRef, pathname, search]);
}
