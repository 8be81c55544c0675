import { type RefObject, useCallback, useEffect, useMemo, useState } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';

const highlightName = 'chat-search';
const currentName = 'chat-search-current';

export interface FindInChat {
  query: string;
  setQuery: (query: string) => void;
  /** From 1; 0 when nothing is found. */
  current: number;
  total: number;
  go: (step: 1 | -1) => void;
}

/**
 * Finds a text in what is shown of the messages. All of them have to be drawn: what isn't can't be
 * found.
 */
export function useFindInChat(
  threadRef: RefObject<HTMLElement | null>,
  messages: readonly ConversationMessage[],
): FindInChat {
  const [query, setQuery] = useState('');
  const [place, setPlace] = useState(0);
  const [ranges, setRanges] = useState<readonly Range[]>([]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other messages have other places
  useEffect(() => {
    const found = findRanges(threadRef.current, query.trim());
    setRanges(found);
    // The latest is what the user saw last.
    setPlace(found.length - 1);
  }, [threadRef, query, messages]);

  const current = ranges[place];
  useEffect(() => {
    CSS.highlights.set(highlightName, new Highlight(...ranges));
    CSS.highlights.set(currentName, new Highlight(...(current ? [current] : [])));
    if (current) scrollTo(current);
    return () => {
      CSS.highlights.delete(highlightName);
      CSS.highlights.delete(currentName);
    };
  }, [ranges, current]);

  const go = useCallback(
    (step: 1 | -1) =>
      setPlace((now) => (ranges.length ? (now + step + ranges.length) % ranges.length : 0)),
    [ranges],
  );
  return useMemo(
    () => ({ query, setQuery, current: current ? place + 1 : 0, total: ranges.length, go }),
    [query, current, place, ranges, go],
  );
}

/** Into the middle of the chat, and of a folded message. Its element may be higher than the window. */
function scrollTo(range: Range): void {
  let element = range.startContainer.parentElement;
  for (; element; element = element.parentElement) {
    if (element.scrollHeight <= element.clientHeight) continue;
    const { top, height } = element.getBoundingClientRect();
    const place = range.getBoundingClientRect();
    element.scrollTop += place.top + place.height / 2 - (top + height / 2);
  }
}

/** Where the text stands, also across the borders of elements such as bold words. */
function findRanges(root: HTMLElement | null, query: string): Range[] {
  if (!root || !query) return [];
  const wanted = query.toLowerCase();
  return [...root.querySelectorAll('article')].flatMap((article) => {
    const nodes = textNodesOf(article);
    const text = nodes
      .map(({ node }) => node.data)
      .join('')
      .toLowerCase();
    const ranges: Range[] = [];
    for (let at = text.indexOf(wanted); at >= 0; at = text.indexOf(wanted, at + wanted.length)) {
      const [start, end] = [at, at + wanted.length - 1].map((offset) =>
        nodes.findLast((it) => it.offset <= offset),
      );
      if (!start || !end) continue;
      const range = new Range();
      range.setStart(start.node, at - start.offset);
      range.setEnd(end.node, at + wanted.length - end.offset);
      ranges.push(range);
    }
    return ranges;
  });
}

function textNodesOf(root: Node): { node: Text; offset: number }[] {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  const nodes: { node: Text; offset: number }[] = [];
  let offset = 0;
  while (walker.nextNode()) {
    const node = walker.currentNode;
    if (!(node instanceof Text)) continue;
    nodes.push({ node, offset });
    offset += node.data.length;
  }
  return nodes;
}
