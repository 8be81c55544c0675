/*
 * A tile with a lectern: its board and stand meet at y 12.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const keynote = signTile('#0a84ff', 'M6 7h12l1 5H5zM11 12h2v5h3v1.5H8V17h3z');

export const [KeynoteBright, KeynoteDark] = createIconPair('Keynote', keynote);
