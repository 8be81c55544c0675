/*
 * A page with the disc sign; one colour serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.disc, '#8b8f9a');

export const [DiscBright, DiscDark] = createIconPair('Disc', drawing);
