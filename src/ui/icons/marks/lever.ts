import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const lever = signTile('#3f7f8c', 'M6 17.500 15.500 6l2.500 2-6.400 7.500H18v2z');

export const [LeverBright, LeverDark] = createIconPair('Lever', lever);
