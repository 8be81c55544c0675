import { buildSettings } from '#runtime/build-settings.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import { type FeatureFlagEntry, featuresList } from './features-list.ts';

export { extensionsList, type FeatureFlagEntry, featuresList } from './features-list.ts';

/** A misspelt name doesn't compile. */
export type FeatureName = (typeof featuresList)[number]['featureName'];

export const features: ReadonlyMap<string, FeatureFlagEntry<FeatureName>> = new Map(
  featuresList.map((entry) => [entry.featureName, entry]),
);

export const serverSideFeatureNames: ReadonlySet<string> = new Set(
  featuresList.filter((entry) => entry.serverSideOverride).map((entry) => entry.featureName),
);

/** The variants that mean on. */
export const FEATURE_ON_VALUES: readonly string[] = ['ON', 'TEST', 'V1', 'V2', 'V3'];

/** The one answer to whether a flag is on. Variants beyond those are for callers who ask by name. */
export function isFeatureOn(value: FeatureValue): boolean {
  return value === true || (typeof value === 'string' && FEATURE_ON_VALUES.includes(value));
}

/**
 * The SHA-256 of an identifier, as lower-case hexadecimal digits. The rules of a flag can name a
 * person or a team by it without telling who that is.
 */
export function saltedHash(value: string | number): Promise<string>;
export function saltedHash(value: string | number | undefined): Promise<string | undefined>;
export async function saltedHash(value: string | number | undefined): Promise<string | undefined> {
  if (value === undefined) return undefined;
  const salted = new TextEncoder().encode(`${buildSettings.featureHashSalt}${value}`);
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', salted));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
