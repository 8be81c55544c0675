import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Early enough for the next page to be there when the user comes to the end. */
const ahead = '900px';

/**
 * Calls whenever the element comes near the window.
 *
 * @param round another one looks again, as the element may have stayed where it was.
 */
export function useNearView(
  ref: RefObject<HTMLElement | null>,
  isWanted: boolean,
  onNear: () => void,
  round = 0,
): void {
  const tell = useEffectEvent(onNear);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the round only counts.
  useEffect(() => {
    const element = ref.current;
    if (!element || !isWanted) return;
    const observer = new IntersectionObserver(
      (entries) => {
        // On a busy machine there are several, the newest last.
        if (entries.at(-1)?.isIntersecting) tell();
      },
      { root: scrollerAround(element), rootMargin: ahead },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref, isWanted, round]);
}

/** Margins count only for the element that scrolls. */
function scrollerAround(start: HTMLElement): HTMLElement | null {
  for (let element = start.parentElement; element; element = element.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(element).overflowY)) return element;
  }
  return null;
}
