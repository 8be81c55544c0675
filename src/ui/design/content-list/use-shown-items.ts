import { type RefObject, useEffect, useRef } from 'react';
import { type ContentItem, trackingKey } from './content-item.ts';

/** Reports each row once when it comes into view, and again when the list has others. */
export function useShownItems({
  listRef,
  items,
  visibleCount,
  onItemShown,
}: {
  listRef: RefObject<HTMLElement | null>;
  items: readonly ContentItem[];
  visibleCount: number;
  onItemShown: ((item: ContentItem, index: number) => void) | undefined;
}): void {
  const reported = useRef(new Set<string>());
  const keys = JSON.stringify(items.map(trackingKey));

  // biome-ignore lint/correctness/useExhaustiveDependencies: other items begin anew
  useEffect(() => {
    reported.current = new Set();
  }, [keys]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: more rows are there to be watched
  useEffect(() => {
    const list = listRef.current;
    if (!list || !onItemShown || typeof IntersectionObserver === 'undefined') return;

    const observer = new IntersectionObserver((entries) => {
      for (const { isIntersecting, target } of entries) {
        if (!isIntersecting) continue;
        const index = Number(target.getAttribute('data-item-index') ?? Number.NaN);
        const key = target.getAttribute('data-item-tracking-key');
        const item = items[index];
        if (key === null || !item) continue;
        observer.unobserve(target);
        if (reported.current.has(key)) continue;
        reported.current.add(key);
        onItemShown(item, index);
      }
    });
    for (const row of list.querySelectorAll('[data-item-index]')) observer.observe(row);
    return () => observer.disconnect();
  }, [listRef, items, visibleCount, onItemShown]);
}
