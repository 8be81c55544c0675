import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const mayven = signTile(
  '#0e8f83',
  'M5.500 17V7h2.600l3.900 5.600L15.900 7h2.600v10h-2.500v-5.900L12 16.800l-4-5.700V17z',
);

export const [MayvenBright, MayvenDark] = createIconPair('Mayven', mayven);
