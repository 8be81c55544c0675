import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import type { TypeaheadResult } from '#typeahead/model.ts';
import type { OmniboxResult } from '../rows/omnibox-result.ts';

/** Tells of each row once when most of it has been in view, for as long as the list is there. */
export function useResultVisibilityObserver(
  listRef: RefObject<HTMLElement | null>,
  results: readonly OmniboxResult[],
  onRowSeen: ((row: TypeaheadResult) => void) | undefined,
): void {
  const seen = useRef(new Set<string>());
  const latest = useRef(onRowSeen);
  useLayoutEffect(() => {
    latest.current = onRowSeen;
  });
  useEffect(() => {
    // A window that is hidden says that its rows are in view as well.
    const isHidden = () => document.visibilityState !== 'visible';
    const report = (entries: IntersectionObserverEntry[]) => {
      if (isHidden()) return;
      for (const { isIntersecting, target } of entries) {
        const uuid = target.getAttribute('data-x-uuid');
        if (!isIntersecting || !uuid || seen.current.has(uuid)) continue;
        seen.current.add(uuid);
        const result = results.find((it) => it.uuid === uuid);
        if (result && !result.isUIElement) latest.current?.(result.scoredResult);
      }
    };
    const observer = new IntersectionObserver(report, { threshold: 0.75 });
    const observe = () => {
      observer.disconnect();
      if (isHidden()) return;
      for (const row of listRef.current?.querySelectorAll('[data-x-uuid]') ?? []) {
        observer.observe(row);
      }
    };
    observe();
    document.addEventListener('visibilitychange', observe);
    return () => {
      document.removeEventListener('visibilitychange', observe);
      observer.disconnect();
    };
  }, [listRef, results]);
}
