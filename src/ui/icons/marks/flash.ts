import { createIconPair } from '../drawing/icon-pair.tsx';
import { pageDrawing, pageSigns } from '../drawing/page-drawings.tsx';

const bright = pageDrawing(pageSigns.bolt, '#f25123');
// Bright shapes on a dark ground look wider than they are, so what is cut out is wider too.
const dark = pageDrawing(pageSigns.boltWide, '#f25123');

export const [FlashBright, FlashDark] = createIconPair('Flash', bright, dark);
