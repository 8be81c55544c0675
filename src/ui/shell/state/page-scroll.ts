import { atom, useAtom } from 'jotai';
import { type RefObject, useEffect } from 'react';

const pageScrolledAtom = atom(false);

/** Whether the page has left its top. Whoever has the element that scrolls passes it. */
export function usePageScrolled(container?: RefObject<HTMLElement | null>) {
  const [pageScrolled, setPageScrolled] = useAtom(pageScrolledAtom);
  useEffect(() => {
    const element = container?.current;
    // Whoever only reads leaves the others their answer.
    if (!element) return;
    const follow = () => setPageScrolled(element.scrollTop > 0);
    follow();
    element.addEventListener('scroll', follow, { passive: true });
    return () => {
      element.removeEventListener('scroll', follow);
      setPageScrolled(false);
    };
  }, [container, setPageScrolled]);
  return { pageScrolled, setPageScrolled };
}
