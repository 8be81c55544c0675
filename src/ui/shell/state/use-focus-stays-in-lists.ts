import { useEffect } from 'react';
import { tabbableElements } from '#ui/design/element/tabbable-elements.ts';

/** Milliseconds in which somebody else may see to the focus. */
const graceMs = 100;

interface Place {
  element: Element;
  list: Element;
  /** As they stood when one of them got the focus. */
  items: readonly Element[];
  position: number;
}

/**
 * What is deleted from a list takes the focus along, and who only hears the page would begin again at its
 * top. The next item gets it, or the one before.
 */
export function useFocusStaysInLists(): void {
  useEffect(() => {
    let place: Place | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const remember = ({ target }: FocusEvent) => {
      clearTimeout(timer);
      place = target instanceof Element ? placeOf(target) : undefined;
    };
    const observer = new MutationObserver(() => {
      if (!place || place.element.isConnected) return;
      const left = place;
      place = undefined;
      timer = setTimeout(() => focusNeighbour(left), graceMs);
    });
    document.addEventListener('focusin', remember);
    observer.observe(document.body, { childList: true, subtree: true });
    return () => {
      clearTimeout(timer);
      document.removeEventListener('focusin', remember);
      observer.disconnect();
    };
  }, []);
}

function placeOf(element: Element): Place | undefined {
  const item = element.closest('li, [role="listitem"]');
  const list = item?.parentElement;
  if (!item || !list) return undefined;
  const items = [...list.children];
  return { element, list, items, position: items.indexOf(item) };
}

function focusNeighbour({ list, items, position }: Place): void {
  if (document.activeElement !== document.body || !list.isConnected) return;
  const isThere = (item: Element) => item.isConnected;
  const neighbour = items.slice(position).find(isThere) ?? items.findLast(isThere);
  if (neighbour instanceof HTMLElement) tabbableElements(neighbour)[0]?.focus();
}
