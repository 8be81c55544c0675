/*
 * A tile with three bars, 3 wide and 1.5 apart, each centred on y 12.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const marketo = signTile(
  '#5c4c9f',
  'M6 6.5l3 1.3v8.4l-3 1.3zM10.5 5.5l3 1.8v9.4l-3 1.8zM15 7.5h3v9h-3z',
);

export const [MarketoBright, MarketoDark] = createIconPair('Marketo', marketo);
