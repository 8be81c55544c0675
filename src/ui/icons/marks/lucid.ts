/*
 * Sets the published outline on a tile in two colours, which the dark mode swaps.
 */
import outline from 'simple-icons/icons/lucid.svg?raw';
import { brandTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const lucid = brandTile(outline, '#fff', '#282c33');
const dark = brandTile(outline, '#282c33', '#fff');

export const [LucidBright, LucidDark] = createIconPair('Lucid', lucid, dark);
