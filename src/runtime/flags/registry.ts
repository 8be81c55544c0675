import type { FeatureValue } from '#services/experimentation/contract.ts';

const onValues = new Set<FeatureValue>([true, 'ON', 'TEST', 'V1', 'V2', 'V3']);

/** The one answer to whether a flag is on. Variants beyond the third are for callers who ask by name. */
export function isFeatureOn(value: FeatureValue): boolean {
  return onValues.has(value);
}
