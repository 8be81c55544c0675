import { type RefObject, useEffect, useEffectEvent, useState } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { findTexts } from '#ui/features/results/entry.ts';

const highlightName = 'chat-search';
const currentName = 'chat-search-current';

export interface FindInChat {
  query: string;
  setQuery: (query: string) => void;
  /** The number of the match that the user is at, from 1; 0 when nothing is found. */
  current: number;
  total: number;
  go: (step: 1 | -1) => void;
}

interface Found {
  query: string;
  ranges: readonly Range[];
  /** The index of the match that the user is at; -1 when nothing is found. */
  place: number;
}

/**
 * Finds a text in what is shown of the messages. Those that are drawn later, such as the beginning of a long
 * chat, are searched as they come.
 */
export function useFindInChat(
  threadRef: RefObject<HTMLElement | null>,
  messages: readonly ConversationMessage[],
): FindInChat {
  const [query, setQuery] = useState('');
  const [found, setFound] = useState<Found>({ query: '', ranges: [], place: -1 });
  const { ranges, place } = found;

  const search = useEffectEvent(() => {
    const next = findRanges(threadRef.current, query.trim());
    // While an answer grows, the user stays where they are.
    const isSame = query === found.query && place >= 0;
    // The latest is what the user saw last.
    const nextPlace = isSame ? findAgain(next, ranges, place) : next.length - 1;
    setFound({ query, ranges: next, place: nextPlace });
    if (!isSame) scrollTo(next[nextPlace]);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other messages have other places
  useEffect(() => search(), [query, messages]);

  useEffect(() => {
    const thread = threadRef.current;
    if (!thread) return;
    const countMessages = () => thread.querySelectorAll('article').length;
    let count = countMessages();
    const observer = new MutationObserver(() => {
      if (countMessages() === count) return;
      count = countMessages();
      search();
    });
    observer.observe(thread, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [threadRef]);

  useEffect(() => {
    const current = ranges[place];
    CSS.highlights.set(highlightName, new Highlight(...ranges));
    CSS.highlights.set(currentName, new Highlight(...(current ? [current] : [])));
    return () => {
      CSS.highlights.delete(highlightName);
      CSS.highlights.delete(currentName);
    };
  }, [ranges, place]);

  return {
    query,
    setQuery,
    current: place + 1,
    total: ranges.length,
    go(step) {
      if (ranges.length === 0) return;
      const next = (place + step + ranges.length) % ranges.length;
      setFound({ ...found, place: next });
      scrollTo(ranges[next]);
    },
  };
}

/** Earlier messages may have come before the match that the user is at. */
function findAgain(next: readonly Range[], former: readonly Range[], place: number): number {
  const current = former[place];
  const same = next.findIndex(
    ({ startContainer, startOffset }) =>
      startContainer === current?.startContainer && startOffset === current.startOffset,
  );
  return same < 0 ? Math.min(place, next.length - 1) : same;
}

/** Into the middle of the chat, and of a folded message. Its element may be higher than the window. */
function scrollTo(range: Range | undefined): void {
  if (!range) return;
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
  if (!root) return [];
  const find = findTexts([query]);
  return [...root.querySelectorAll('article')].flatMap((article) => {
    // A sentence goes on behind its sources.
    const parts = [article, ...article.querySelectorAll(sourceTag)];
    return parts
      .flatMap((part) => findWithin(part, find))
      .sort((one, other) => one.compareBoundaryPoints(Range.START_TO_START, other));
  });
}

const sourceTag = '.tvm-SourceTag';

function findWithin(root: Element, find: ReturnType<typeof findTexts>): Range[] {
  const nodes = textNodesOf(root);
  const nodeAt = (offset: number) => nodes.findLast((it) => it.offset <= offset);
  return find(nodes.map(({ node }) => node.data).join('')).flatMap(({ start, end }) => {
    const [first, last] = [nodeAt(start), nodeAt(end - 1)];
    if (!first || !last) return [];
    const range = new Range();
    range.setStart(first.node, start - first.offset);
    range.setEnd(last.node, end - last.offset);
    return range;
  });
}

function textNodesOf(root: Element): { node: Text; offset: number }[] {
  // Such as the steps before an answer, until the user opens them.
  const isHidden = (node: Node) => node instanceof HTMLElement && node.hidden;
  const isSource = (node: Node | null) => node instanceof Element && node.matches(sourceTag);
  // The space before a source parts it from the word there.
  const isParting = (node: Node) =>
    node instanceof Text && node.data === ' ' && isSource(node.nextSibling);
  const isLeftOut = (node: Node) => isHidden(node) || isSource(node) || isParting(node);
  const walker = document.createTreeWalker(
    root,
    NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT,
    (node) => (isLeftOut(node) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT),
  );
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
