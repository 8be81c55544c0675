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
    const report = (entries: IntersectionObserverEntry[]) => {
      for (const { isIntersecting, target } of entries) {
        const uuid = target.getAttribute('data-x-uuid');
        if (!isIntersecting || !uuid || seen.current.has(uuid)) continue;
        seen.current.add(uuid);
        const result = results.find((it) => it.uuid === uuid);
        if (result && !result.isUIElement) latest.current?.(result.scoredResult);
      }
    };
    const observer = new IntersectionObserver(report, { threshold: 0.75 });
    for (const row of listRef.current?.querySelectorAll('[data-x-uuid]') ?? []) {
      observer.observe(row);
    }
    return () => observer.disconnect();
  }, [listRef, results]);
}
