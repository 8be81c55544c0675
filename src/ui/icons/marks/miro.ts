/*
 * Sets the published outline on a tile; two colours serve both modes.
 */
import outline from 'simple-icons/icons/miro.svg?raw';
import { brandTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const miro = brandTile(outline, '#050038', '#ffd02f');

export const [MiroBright, MiroDark] = createIconPair('Miro', miro);
