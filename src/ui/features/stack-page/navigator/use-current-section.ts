import { useEffect, useState } from 'react';
import { useStackPage } from '../page/stack-page-context.ts';

/** Pixels below the upper edge of the page: what has passed it is being read. */
const readingLine = 160;

/** The id of the section that the user is looking at. */
export function useCurrentSection(sectionIds: readonly string[]): string | undefined {
  const { scroller } = useStackPage();
  const [current, setCurrent] = useState<string>();
  const ids = sectionIds.join(' ');
  useEffect(() => {
    if (!scroller) return;
    const follow = () => {
      const { top } = scroller.getBoundingClientRect();
      const isPassed = (id: string) => {
        const section = document.getElementById(`section-${id}`);
        return !!section && section.getBoundingClientRect().top < top + readingLine;
      };
      const all = ids.split(' ');
      setCurrent(all.findLast(isPassed) ?? all[0]);
    };
    follow();
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => scroller.removeEventListener('scroll', follow);
  }, [scroller, ids]);
  return current;
}
