import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const pages = signTile(
  '#f28c0f',
  'M15.900 5.300l2.800 2.800-8.200 8.200-3.600.8.800-3.600zM6 18h12v1.500H6z',
);

export const [PagesBright, PagesDark] = createIconPair('Pages', pages);
