/*
 * Makes the bright and dark Slideshow icons from one page drawing: slides in orange.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.slides, '#e8673c');

export const [SlideshowBright, SlideshowDark] = createIconPair('Slideshow', drawing);
