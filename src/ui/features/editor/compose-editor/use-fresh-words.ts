import { type RefObject, useEffect, useRef } from 'react';
import { freshWords } from './compose-editor.css.ts';

/** Milliseconds in which the user sees what an answer has changed. */
const shownMs = 6000;

/**
 * Marks what the assistant has changed in a draft that was there before.
 *
 * @param isBusy from the question to the end of the answer.
 * @param typed what the user has last written, also during the answer.
 */
export function useFreshWords(
  page: RefObject<HTMLElement | null>,
  isBusy: boolean,
  markdown: string,
  typed: RefObject<string>,
): void {
  /** As it was before the answer began. Nobody knows what comes before an answer that is under way. */
  const known = useRef(isBusy ? '' : markdown);
  const wasBusy = useRef(false);
  const timer = useRef<number>(undefined);
  useEffect(() => {
    const text = page.current?.querySelector('[data-lexical-editor]');
    if (isBusy || !text) {
      wasBusy.current = isBusy;
      return;
    }
    if (wasBusy.current && known.current.trim()) {
      const old = `${known.current}\n${typed.current}`;
      const ranges = findFreshRanges(text, `${old}\n${old.replace(/\\(?=[^\w\s])/g, '')}`);
      CSS.highlights.set(freshWords, new Highlight(...ranges));
      window.clearTimeout(timer.current);
      timer.current = window.setTimeout(() => CSS.highlights.delete(freshWords), shownMs);
    }
    wasBusy.current = false;
    known.current = markdown;
  }, [page, isBusy, markdown, typed]);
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
