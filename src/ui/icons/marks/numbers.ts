/*
 * A tile with four bars standing on y 18; widths of 2.4 and gaps of .8 fill 12 units.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const numbers = signTile(
  '#28a745',
  'M6 12h2.4v6H6zM9.2 8.5h2.4V18H9.2zM12.4 10.5h2.4V18h-2.4zM15.6 6H18v12h-2.4z',
);

export const [NumbersBright, NumbersDark] = createIconPair('Numbers', numbers);
