/*
 * The published outline in a single colour, with one drawing for both modes.
 */
import outline from 'simple-icons/icons/framer.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const framer = brandOutline(outline, '#0055ff');

export const [FramerBright, FramerDark] = createIconPair('Framer', framer);
