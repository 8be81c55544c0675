import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const marketo = signTile(
  '#5c4c9f',
  'M6 6.500l3 1.300v8.400l-3 1.300zM10.500 5.500l3 1.800v9.400l-3 1.800zM15 7.500h3v9h-3z',
);

export const [MarketoBright, MarketoDark] = createIconPair('Marketo', marketo);
