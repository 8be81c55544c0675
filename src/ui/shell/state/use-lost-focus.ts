import { useEffect } from 'react';
import { tabbableElements } from '#ui/design/element/tabbable-elements.ts';

/** Milliseconds in which somebody else may see to the focus. */
const graceMs = 100;
/** What stands in lists and tables as one of many. A cell without a stop of its own belongs to its row. */
const itemSelector = 'li, [role="listitem"], [role="row"][tabindex], [role="gridcell"][tabindex]';

/** Where the focus is, or was before it got lost. */
interface Place {
  element: Element;
  /** The list around it, and its items as they stood then. */
  list: Element | undefined;
  items: readonly Element[];
  position: number;
}

/**
 * Who only hears the page would begin again at its top when the focus is gone. What is deleted from a list
 * leaves it to the next item, and a button that rests while it works has it back afterwards.
 */
export function useLostFocus(): void {
  useEffect(() => {
    let place: Place | undefined;
    let resting: HTMLElement | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const remember = ({ target }: FocusEvent) => {
      clearTimeout(timer);
      resting = undefined;
      const isElement = target instanceof Element;
      // A menu goes back to where it was opened, which may be gone by then.
      if (place && isElement && target.closest('[role="menu"]')) return;
      place = isElement ? placeOf(target) : undefined;
    };
    const forget = () => {
      resting = undefined;
    };
    const observer = new MutationObserver((records) => {
      if (place && !place.element.isConnected && isNowhere()) {
        const left = place;
        place = undefined;
        timer = setTimeout(() => focusNeighbour(left), graceMs);
      }
      for (const { type, target } of records) {
        if (type !== 'attributes' || !(target instanceof HTMLElement)) continue;
        if (target.matches(':disabled')) {
          if (target === document.activeElement) resting = target;
        } else if (target === resting) {
          resting = undefined;
          if (isNowhere()) target.focus({ preventScroll: true });
        }
      }
    });
    document.addEventListener('focusin', remember);
    document.addEventListener('pointerdown', forget);
    observer.observe(document.body, {
      childList: true,
      subtree: true,
      attributes: true,
      attributeFilter: ['disabled'],
    });
    return () => {
      clearTimeout(timer);
      document.removeEventListener('focusin', remember);
      document.removeEventListener('pointerdown', forget);
      observer.disconnect();
    };
  }, []);
}

function isNowhere(): boolean {
  return document.activeElement === document.body;
}

function placeOf(element: Element): Place {
  const item = element.closest(itemSelector);
  const list = item?.parentElement ?? undefined;
  const items = [...(list?.children ?? [])];
  return { element, list, items, position: item ? items.indexOf(item) : 0 };
}

function focusNeighbour({ list, items, position }: Place): void {
  if (!isNowhere() || !list?.isConnected) return;
  const isThere = (item: Element) => item.isConnected;
  // A field for a new name gives its place back to the item.
  const inPlace = list.children[position];
  const isReplaced = inPlace !== undefined && !items.includes(inPlace);
  const neighbour = isReplaced
    ? inPlace
    : (items.slice(position).find(isThere) ?? items.findLast(isThere));
  if (!(neighbour instanceof HTMLElement)) return;
  const stop = neighbour.hasAttribute('tabindex') ? neighbour : tabbableElements(neighbour)[0];
  stop?.focus();
}
