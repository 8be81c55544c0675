import { useEffect, useMemo, useState } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { findTexts } from '#ui/features/results/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';

export interface FoundItem {
  id: string;
  sectionId: string;
}

export interface FindInStack {
  isOpen: boolean;
  query: string;
  found: readonly FoundItem[];
  /** The index of the item that the user is at. */
  place: number;
}

const closed = { isOpen: false, query: '', place: 0 };

/**
 * Looks for items of the page's stack by what they are called, also in sections that are closed. Control+F
 * begins it, or Command+F, unless somebody is busy with what stands beside the items.
 *
 * @param onFound shows an item.
 */
export function useFindInStack(
  sections: readonly StackSection[],
  itemsOf: (sectionId: string | undefined) => readonly DetailItem[],
  onFound: (item: FoundItem) => void,
) {
  const { scroller } = useStackPage();
  const [{ isOpen, query, place }, setState] = useState(closed);
  const search = (text: string): FoundItem[] => {
    const find = findTexts([text.trim()]);
    return sections.flatMap(({ id: sectionId = '' }) =>
      itemsOf(sectionId).flatMap((item) =>
        item.api_file_id && find(itemDisplayTitle(item)).length > 0
          ? { id: item.api_file_id, sectionId }
          : [],
      ),
    );
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: `search` is made of these.
  const found = useMemo(() => (isOpen ? search(query) : []), [isOpen, query, sections, itemsOf]);

  useEffect(() => {
    const links = scroller?.parentElement;
    const page = links?.parentElement;
    if (!links || !page) return;
    const handleKey = (event: KeyboardEvent) => {
      const isFind = event.key.toLowerCase() === 'f' && (event.ctrlKey || event.metaKey);
      if (!isFind || event.shiftKey || event.altKey || event.defaultPrevented) return;
      if (document.body.classList.contains(openBodyClass)) return;
      const { target } = event;
      const isBeside = target instanceof Node && page.contains(target) && !links.contains(target);
      // A file beside the items has a search of its own.
      if (isBeside || page.querySelector('[data-file-preview]')) return;
      event.preventDefault();
      setState((before) => ({ ...before, isOpen: true }));
    };
    document.addEventListener('keydown', handleKey);
    return () => document.removeEventListener('keydown', handleKey);
  }, [scroller]);

  const shownPlace = Math.min(place, found.length - 1);
  return {
    isOpen,
    query,
    found,
    place: shownPlace,
    setQuery(next: string) {
      setState({ isOpen: true, query: next, place: 0 });
      const [first] = next.trim() ? search(next) : [];
      if (first) onFound(first);
    },
    go(step: 1 | -1) {
      const next = (shownPlace + step + found.length) % found.length;
      const item = found[next];
      if (!item) return;
      setState({ isOpen: true, query, place: next });
      onFound(item);
    },
    close: () => setState(closed),
  };
}
