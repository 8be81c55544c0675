import { type RefObject, useEffect, useRef } from 'react';
import { freshWords } from './compose-editor.css.ts';

/** Milliseconds in which the user sees what an answer has changed. */
const shownMs = 6000;

/** Marks what the assistant has changed in a draft that was there before. */
export function useFreshWords(
  page: RefObject<HTMLElement | null>,
  isStreaming: boolean,
  markdown: string,
): void {
  /** As it was before the answer began. */
  const known = useRef(markdown);
  const wasStreaming = useRef(false);
  useEffect(() => {
    const text = page.current?.querySelector('[data-lexical-editor]');
    if (isStreaming || !text) {
      wasStreaming.current = isStreaming;
      return;
    }
    if (wasStreaming.current && known.current.trim()) {
      const ranges = findFreshRanges(text, known.current);
      CSS.highlights.set(freshWords, new Highlight(...ranges));
      setTimeout(() => CSS.highlights.delete(freshWords), shownMs);
    }
    wasStreaming.current = false;
    known.current = markdown;
  }, [page, isStreaming, markdown]);
  useEffect(() => () => void CSS.highlights.delete(freshWords), []);
}

/** The sentences that weren't there. */
function findFreshRanges(text: Element, known: string): Range[] {
  const walker = document.createTreeWalker(text, NodeFilter.SHOW_TEXT);
  const ranges: Range[] = [];
  while (walker.nextNode()) {
    const node = walker.currentNode;
    for (const { 0: sentence, index } of (node.nodeValue ?? '').matchAll(/[^\s][^.!?]*[.!?]*/g)) {
      if (known.includes(sentence.trim())) continue;
      const range = new Range();
      range.setStart(node, index);
      range.setEnd(node, index + sentence.length);
      ranges.push(range);
    }
  }
  return ranges;
}
