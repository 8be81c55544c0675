/*
 * A page with the shapes sign; one red serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.shapes, '#db4437');

export const [GoogleDrawingsBright, GoogleDrawingsDark] = createIconPair('GoogleDrawings', drawing);
