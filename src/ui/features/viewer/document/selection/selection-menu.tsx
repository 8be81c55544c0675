/*
 * Shows the host's options beside the text selected on one page. The hook reads the selection in
 * window coordinates, these are converted to the page's own, and placeSelectionMenu picks the
 * spot. The layer is rendered even without a selection, because the hook finds its page and the
 * page's position through it.
 */
import { useRef } from 'react';
import { placeSelectionMenu } from './place-selection-menu.ts';
import * as styles from './selection-menu.css.ts';
import type { TextHighlighter } from './text-highlighter.ts';
import { useSelectedText } from './use-selected-text.ts';

export interface SelectionMenuProps {
  pageIndex: number;
  highlighters: readonly TextHighlighter[];
}

/** What can be done with the text that is selected on a page, beside it. */
export function SelectionMenu({ pageIndex, highlighters }: SelectionMenuProps) {
  const layer = useRef<HTMLDivElement>(null);
  const selected = useSelectedText(layer, pageIndex);
  const place = selected && placeFor(selected, highlighters.length);
  return (
    <div ref={layer} className={styles.layer}>
      {place && (
        <div className={styles.menu} style={{ left: place.x, top: place.y }}>
          {highlighters.map(({ highlightMenuOption: Option }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the host's list stays the same
            <Option key={index} selectedText={selected} />
          ))}
        </div>
      )}
    </div>
  );
}

function placeFor(
  selected: NonNullable<ReturnType<typeof useSelectedText>>,
  itemCount: number,
): { x: number; y: number } {
  const { page, selectionBounds, selectionAreas } = selected;
  // Moves a rectangle from the window's corner to the page's: on a page that begins at x 300, text
  // at x 350 lies at 50.
  const onPage = ({ x, y, width, height }: DOMRect) => {
    return { x: x - page.bounds.x, y: y - page.bounds.y, width, height };
  };
  // The first area stands for the first line; if the browser gives none, the whole selection does.
  const [first = selectionBounds] = selectionAreas;
  return placeSelectionMenu(page.bounds, onPage(selectionBounds), onPage(first), itemCount);
}
