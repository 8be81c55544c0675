/*
 * Makes the bright and dark Video icons from one page drawing: a play sign in purple.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.play, '#9b49f2');

export const [VideoBright, VideoDark] = createIconPair('Video', drawing);
