import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const numbers = signTile(
  '#28a745',
  'M6 12h2.400v6H6zM9.200 8.500h2.400V18H9.200zM12.400 10.500h2.400V18h-2.400zM15.600 6H18v12h-2.400z',
);

export const [NumbersBright, NumbersDark] = createIconPair('Numbers', numbers);
