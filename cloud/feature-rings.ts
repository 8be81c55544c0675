import { checkArgument } from './cloud-error.ts';
import type { Store } from './store/store.ts';

/** Groups through which new features pass, from the earliest to the most careful. */
export const featureRings = [
  'internal_team',
  'internal_vesk',
  'internal_hvk',
  'external_beta',
  'lts',
] as const;

export const defaultFeatureRing = 'lts';

/** Without a ring, the user goes back to the one that everybody has. */
export function setFeatureRing(store: Store, accountId: string, ring: string | undefined): void {
  const isKnown = ring === undefined || featureRings.some((id) => id === ring);
  checkArgument(isKnown, `There is no feature ring "${ring}"`);
  const records = store.records<string>('feature-ring');
  if (ring === undefined) records.delete(accountId);
  else records.put(accountId, ring);
}

/** The one that the user chose, if they did. */
export function readFeatureRing(store: Store, accountId: string): string | undefined {
  return store.records<string>('feature-ring').get(accountId)?.value;
}
