import { get, getp } from '#mesh/services.ts';

/**
 * Feature flags as every process reads and changes them. Whoever wants to know a flag once asks
 * here at the moment of need; nobody but the page's store keeps one.
 */
export const {
  setExperimentationAttributes,
  refreshAllFeatureValues,
  getAllCachedOrFetchFeatureFlags,
  getCachedOrFetchFeatureValue,
  setFeatureOverride,
  resetAllFeatureOverrides,
  setClientKeyOverride,
  clearClientKeyOverride,
  setUserIdOverride,
  clearUserIdOverride,
  getServerSideFeatureOverrides,
  getServerSideAttributeOverrides,
} = getp('experimentation');

/** Streams: the present state first, then every change. */
export const {
  listenForClientKeyOverride,
  listenForUserIdOverride,
  listenForFeature,
  listenForFeatures,
  listenForFeatureValue,
} = get('experimentation');
