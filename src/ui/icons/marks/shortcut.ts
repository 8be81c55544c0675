/*
 * Makes the bright and dark Shortcut icons from one page drawing: an arrow in blue.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.arrow, '#5b7bd5');

export const [ShortcutBright, ShortcutDark] = createIconPair('Shortcut', drawing);
