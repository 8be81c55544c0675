import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { type ReactNode, useEffect, useRef } from 'react';
import * as styles from './toolbars.css.ts';

/** Pixels between what is being written and the bar. */
const distance = 12;

/** Over the lower edge of the text, which moves up when somebody writes below the bar. */
export function CaretBar({ children }: { children: ReactNode }) {
  const [editor] = useLexicalComposerContext();
  const bar = useRef<HTMLDivElement>(null);
  useEffect(() => {
    let frame = 0;
    const reveal = () => {
      const scroller = editor.getRootElement()?.parentElement;
      const caret = findCaret(editor.getRootElement());
      if (!scroller || !caret || !bar.current) return;
      const hidden = caret.bottom + distance - bar.current.getBoundingClientRect().top;
      // Far below it the user has scrolled away from the caret.
      if (hidden > 0 && caret.top < scroller.getBoundingClientRect().bottom) {
        scroller.scrollTop += hidden;
      }
    };
    const stop = editor.registerUpdateListener(({ dirtyElements, dirtyLeaves }) => {
      if (dirtyElements.size === 0 && dirtyLeaves.size === 0) return;
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(reveal);
    });
    return () => {
      cancelAnimationFrame(frame);
      stop();
    };
  }, [editor]);
  return (
    <div ref={bar} className={styles.caretBar}>
      {children}
    </div>
  );
}

function findCaret(root: HTMLElement | null): DOMRect | undefined {
  const selection = getSelection();
  if (!root || !selection?.isCollapsed || !root.contains(selection.anchorNode)) return undefined;
  const box = selection.getRangeAt(0).getBoundingClientRect();
  if (box.height > 0) return box;
  // An empty line has no letters to measure, but its break.
  const lineBreak = selection.anchorNode?.childNodes[selection.anchorOffset];
  return lineBreak instanceof Element ? lineBreak.getBoundingClientRect() : undefined;
}
