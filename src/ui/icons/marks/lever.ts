/*
 * A tile with a lever, drawn as a single closed polygon.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const lever = signTile('#3f7f8c', 'M6 17.5 15.5 6l2.5 2-6.4 7.5H18v2z');

export const [LeverBright, LeverDark] = createIconPair('Lever', lever);
