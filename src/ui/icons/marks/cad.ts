/*
 * A page with the compasses sign; one colour serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.compasses, '#d9822b');

export const [CadBright, CadDark] = createIconPair('Cad', drawing);
