import { atom } from 'jotai';
import type { ComponentType } from 'react';
import type { OverlayEditor } from '../../preview/renderer-props.ts';

/** What a host offers to do with a selected text, such as to comment on it. */
export interface TextHighlighter extends Pick<OverlayEditor, 'layerUI'> {
  highlightMenuOption: ComponentType<{ selectedText: SelectedText }>;
}

/** The key of the one whose layer lies over the pages. Its option in the menu sets it. */
export const activeTextHighlighterAtom = atom<string | undefined>(undefined);

export interface SelectedText {
  text: string;
  page: { bounds: DOMRect; pageNumber: number };
  selectionAreas: readonly DOMRect[];
  selectionBounds: DOMRect;
  /** The size, in pixels, of the element in which the pages scroll. */
  viewport: { width: number; height: number };
}
