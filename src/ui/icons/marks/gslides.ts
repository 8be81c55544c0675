/*
 * A page with the slide sign; one yellow serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.slide, '#f4b400');

export const [GslidesBright, GslidesDark] = createIconPair('Gslides', drawing);
