/*
 * Sets the published outline on a tile in two colours, with one drawing for both modes.
 */
import outline from 'simple-icons/icons/basecamp.svg?raw';
import { brandTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const basecamp = brandTile(outline, '#1d2d35', '#ffe27a');

export const [BasecampBright, BasecampDark] = createIconPair('Basecamp', basecamp);
