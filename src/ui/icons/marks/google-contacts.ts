import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const googleContacts = signTile(
  '#4285f4',
  'M12 5.500a3.300 3.300 0 1 1 0 6.600 3.300 3.300 0 0 1 0-6.600zM5.800 18a6.200 4.600 0 0 1 12.400 0z',
);

export const [GoogleContactsBright, GoogleContactsDark] = createIconPair(
  'GoogleContacts',
  googleContacts,
);
