import type { Observable } from 'rxjs';

/** How early this user gets new features. */
export interface FeatureRing {
  id: string;
  displayName: string;
}

export interface FeatureRingSettings {
  default: FeatureRing;
  /** Chosen by the user instead of the default. */
  override?: FeatureRing;
  rings: FeatureRing[];
  /** Milliseconds since the epoch. */
  lastFetchedMs: number;
}

export interface FeatureRingSettingsService {
  /** False reads the cache first. */
  getFeatureRingSettings(forceRefresh: boolean): Promise<FeatureRingSettings>;
  setOverride(ring: FeatureRing): Promise<FeatureRingSettings>;
  clearOverride(): Promise<FeatureRingSettings>;
  getCurrentFeatureRing(): Promise<string | undefined>;
  startSyncFeatureRingSettings(): void;
  cancelSyncFeatureRingSettings(): void;
  /** The ring that is known here: never touches the network. */
  getFeatureRingFromCacheForLogging(): Promise<string | undefined>;
  listenForFeatureRingSettings(): Observable<FeatureRingSettings | undefined>;
  tearDown(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'feature-ring-settings': FeatureRingSettingsService;
  }
}
