/*
 * A page with lines of text; one blue serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.text, '#4285f4');

export const [GdocsBright, GdocsDark] = createIconPair('Gdocs', drawing);
