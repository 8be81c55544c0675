/*
 * A page with the box sign, in a lighter grey for the dark mode.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const bright = pageDrawing(pageSigns.box, '#7f776f');
const dark = pageDrawing(pageSigns.box, '#978f86');

export const [PackageBright, PackageDark] = createIconPair('Package', bright, dark);
