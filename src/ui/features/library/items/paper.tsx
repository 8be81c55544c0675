import { type ReactNode, useEffect, useRef } from 'react';
import * as styles from './items.css.ts';

/** A document to look at: what is to be filled in, such as "[Name]", stands out. */
export function Paper({ children }: { children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const paper = ref.current;
    if (!paper) return;
    const marks = markPlaceholders();
    const update = () => marks.show(findPlaceholders(paper));
    update();
    // Editors write their text by themselves.
    const observer = new MutationObserver(update);
    observer.observe(paper, { childList: true, characterData: true, subtree: true });
    return () => {
      observer.disconnect();
      marks.show([]);
    };
  }, []);
  return (
    <div className={styles.desk}>
      <div ref={ref} className={styles.paper}>
        {children}
      </div>
    </div>
  );
}

/** The page has one list of marks for all papers. */
function markPlaceholders() {
  const highlight = CSS.highlights.get(styles.placeholders) ?? new Highlight();
  CSS.highlights.set(styles.placeholders, highlight);
  let shown: Range[] = [];
  return {
    show(ranges: Range[]) {
      for (const range of shown) highlight.delete(range);
      for (const range of ranges) highlight.add(range);
      shown = ranges;
    },
  };
}

/** Japanese has wide brackets. */
const placeholderPattern = /[[［][^[\]［］\n]+[\]］]/g;

function findPlaceholders(paper: Element): Range[] {
  const walker = document.createTreeWalker(paper, NodeFilter.SHOW_TEXT);
  const ranges: Range[] = [];
  while (walker.nextNode()) {
    const node = walker.currentNode;
    for (const { 0: text, index } of (node.nodeValue ?? '').matchAll(placeholderPattern)) {
      const range = new Range();
      range.setStart(node, index);
      range.setEnd(node, index + text.length);
      ranges.push(range);
    }
  }
  return ranges;
}
