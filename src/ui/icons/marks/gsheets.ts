/*
 * A page with the cells sign; one green serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.cells, '#0f9d58');

export const [GsheetsBright, GsheetsDark] = createIconPair('Gsheets', drawing);
