/*
 * Follows the browser's selection and reports the lines that it covers. A selection inside the
 * editor replaces the kept range. One that goes elsewhere leaves that range alone and paints it as
 * a highlight, because the browser no longer shows it.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useEffect, useMemo } from 'react';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { SelectedLines } from './active-file.ts';
import { keptSelection } from './files.css.ts';
import { $findSelectedLines, linesToFind } from './selected-lines.ts';

export interface SelectedLinesPluginProps {
  fileText: string;
  isMarkdown: boolean;
  onSelectLines: (lines: SelectedLines | undefined) => void;
}

/** Tells which lines are selected. They stay marked while the user writes about them in the chat. */
export function SelectedLinesPlugin({
  fileText,
  isMarkdown,
  onSelectLines,
}: SelectedLinesPluginProps) {
  const [editor] = useLexicalComposerContext();
  // Kept between renders, since it goes through the whole file. Plain texts need no such list: the
  // editor's own lines are counted.
  const fileLines = useMemo(
    () => (isMarkdown ? linesToFind(fileText) : undefined),
    [fileText, isMarkdown],
  );
  const tell = useStableCallback((range: Range | undefined) =>
    onSelectLines(range && editor.read(() => $findSelectedLines(range, fileLines))),
  );

  useEffect(() => {
    let kept: Range | undefined;
    const follow = () => {
      const selection = getSelection();
      const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined;
      const root = editor.getRootElement();
      if (!root || !range) return;
      if (root.contains(range.commonAncestorContainer)) {
        CSS.highlights.delete(keptSelection);
        // A copy, because the browser's range can change along with the selection.
        const next = range.collapsed ? undefined : range.cloneRange();
        // A caret that only moves tells nothing; the first one after a selection tells undefined.
        if (next || kept) tell(next);
        kept = next;
      } else if (kept && root.contains(kept.commonAncestorContainer)) {
        CSS.highlights.set(keptSelection, new Highlight(kept));
      }
    };
    document.addEventListener('selectionchange', follow);
    return () => {
      document.removeEventListener('selectionchange', follow);
      CSS.highlights.delete(keptSelection);
      // Otherwise the owner would hold on to lines of an editor that is gone.
      if (kept) tell(undefined);
    };
  }, [editor, tell]);
  return null;
}
