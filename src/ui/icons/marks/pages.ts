/*
 * A tile with a slanted pen above a line at y 18.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const pages = signTile('#f28c0f', 'M15.9 5.3l2.8 2.8-8.2 8.2-3.6.8.8-3.6zM6 18h12v1.5H6z');

export const [PagesBright, PagesDark] = createIconPair('Pages', pages);
