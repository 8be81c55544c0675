import type { Observable } from 'rxjs';
import type { FeatureName } from '#runtime/flags/registry.ts';

export type FeatureSource = 'experiment_kit' | 'quenmar';

/** True or false, a variant's name, or the number or record that the flag's definition gives. */
export type FeatureValue = boolean | string | number | Record<string, unknown> | null | undefined;

export interface FeatureFlagRecord {
  featureName: string;
  source: FeatureSource;
  value?: FeatureValue;
  /** The value that was set by hand on this machine; it counts before `value`. */
  overrideValue?: FeatureValue;
  /** Users that the flag's targeting rules name. */
  targetedUserIds?: string[];
  customVariants?: readonly string[];
  serverSideOverride?: true;
  userOverrideDisabled?: true;
}

/** Feature flags and experiments: evaluated here, followed by every process. */
export interface ExperimentationService {
  setExperimentationAttributes(attributes: Record<string, unknown>): Promise<void>;
  refreshAllFeatureValues(): Promise<void>;
  getAllCachedOrFetchFeatureFlags(): Promise<FeatureFlagRecord[]>;
  getCachedOrFetchFeatureValue(featureName: FeatureName): Promise<FeatureValue>;
  setFeatureOverride(featureName: FeatureName, value: FeatureValue): Promise<void>;
  resetAllFeatureOverrides(): Promise<void>;
  listenForClientKeyOverride(): Observable<string | undefined>;
  setClientKeyOverride(key: string): Promise<void>;
  clearClientKeyOverride(): Promise<void>;
  listenForUserIdOverride(): Observable<string | undefined>;
  setUserIdOverride(userId: string): Promise<void>;
  clearUserIdOverride(): Promise<void>;
  getServerSideFeatureOverrides(): Promise<{ featureName: string; value: FeatureValue }[]>;
  getServerSideAttributeOverrides(): Promise<{ attributeName: string; value: unknown }[]>;
  listenForFeature(featureName: FeatureName): Observable<FeatureFlagRecord>;
  /** The current state first, then again after changes. */
  listenForFeatures(
    featureNames: readonly FeatureName[],
  ): Observable<{ featureName: string; flag: FeatureFlagRecord }[]>;
  /** The current value first, then each change. */
  listenForFeatureValue(featureName: FeatureName): Observable<FeatureValue>;
}

declare module '#mesh/services.ts' {
  interface Services {
    experimentation: ExperimentationService;
  }
}
