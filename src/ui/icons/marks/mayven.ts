/*
 * A tile with a letter M, drawn as one closed outline mirrored about x 12.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const mayven = signTile(
  '#0e8f83',
  'M5.5 17V7h2.6l3.9 5.6L15.9 7h2.6v10h-2.5v-5.9L12 16.8l-4-5.7V17z',
);

export const [MayvenBright, MayvenDark] = createIconPair('Mayven', mayven);
