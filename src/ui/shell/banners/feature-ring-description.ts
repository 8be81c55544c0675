import type { PlainMessageKey } from '#i18n/i18n.ts';

/** What users of a ring have to expect, by what its id says. */
const descriptions: readonly [part: string, key: PlainMessageKey][] = [
  ['team', 'feature_ring_team'],
  ['vesk', 'feature_ring_vesk'],
  ['hvk', 'feature_ring_havlund'],
  ['havlund', 'feature_ring_havlund'],
];

export function featureRingDescription(id: string): PlainMessageKey {
  return descriptions.find(([part]) => id.includes(part))?.[1] ?? 'feature_ring_external';
}
