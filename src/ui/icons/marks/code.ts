/*
 * A page with the code sign; one colour serves both modes.
 */
import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const drawing = pageDrawing(pageSigns.code, '#3ba0f3');

export const [CodeBright, CodeDark] = createIconPair('Code', drawing);
