/*
 * The published outline in a single colour, with one drawing for both modes.
 */
import outline from 'simple-icons/icons/coda.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const coda = brandOutline(outline, '#f46a54');

export const [CodaBright, CodaDark] = createIconPair('Coda', coda);
