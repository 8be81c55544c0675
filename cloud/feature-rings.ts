/** Groups through which new features pass, from the earliest to the most careful. */
export const featureRings = [
  'internal_team',
  'internal_vesk',
  'internal_hvk',
  'external_beta',
  'lts',
] as const;

export const defaultFeatureRing = 'lts';
