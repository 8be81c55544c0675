/*
 * A page with the sign of a letter, in a lighter grey for the dark mode.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const bright = pageDrawing(pageSigns.letterA, '#7f776f');
const dark = pageDrawing(pageSigns.letterA, '#978f86');

export const [FontBright, FontDark] = createIconPair('Font', bright, dark);
