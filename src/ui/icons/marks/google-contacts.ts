/*
 * A tile with a person: the head ends at y 12.1 and the shoulders start at 13.4.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const googleContacts = signTile(
  '#4285f4',
  'M12 5.5a3.3 3.3 0 1 1 0 6.6 3.3 3.3 0 0 1 0-6.6zM5.8 18a6.2 4.6 0 0 1 12.4 0z',
);

export const [GoogleContactsBright, GoogleContactsDark] = createIconPair(
  'GoogleContacts',
  googleContacts,
);
