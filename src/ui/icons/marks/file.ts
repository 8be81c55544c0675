/*
 * A page with lines of text, in a lighter grey for the dark mode; lazily loaded marks fall back to
 * it.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const bright = pageDrawing(pageSigns.text, '#7f776f');
const dark = pageDrawing(pageSigns.text, '#978f86');

export const [FileBright, FileDark] = createIconPair('File', bright, dark);
