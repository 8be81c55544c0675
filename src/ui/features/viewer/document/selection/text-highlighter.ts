import type { ComponentType } from 'react';

/** What a host offers to do with a selected text, such as to comment on it. */
export interface TextHighlighter {
  highlightMenuOption: ComponentType<{ selectedText: SelectedText }>;
}

export interface SelectedText {
  text: string;
  page: { bounds: DOMRect; pageNumber: number };
  selectionAreas: readonly DOMRect[];
  selectionBounds: DOMRect;
  /** Pixels of what the pages are seen through. */
  viewport: { width: number; height: number };
}
