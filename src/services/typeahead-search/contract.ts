import type { Observable } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import type { ChannelResult } from '#services/hvk-api/contract.ts';
import type {
  Mode,
  SectionId,
  TypeaheadConfig,
  TypeaheadSearchEmission,
  TypedQuery,
  UrlShortcutPayload,
} from '#typeahead/model.ts';

/** Everything that the typeahead remembers, by name. Each part is stored under its name. */
export type SubcacheName =
  | 'cache-metadata'
  | 'recent-queries'
  | 'hit-tracking'
  | 'url-shortcuts'
  | 'people-recommendations'
  | 'channel-recommendations'
  | 'section-tracking'
  | 'omnibox-recommendations'
  | 'query-trie';

/** Somebody whom the user works with. */
export interface PersonRecommendation {
  uuid: string;
  email: string;
  displayName?: string | undefined;
  profilePhotoUrl?: string | undefined;
  /** The higher, the likelier. */
  score?: number | undefined;
}

/** Something that the user did in a section of the typeahead. */
export interface SectionInteraction extends Record<string, unknown> {
  /** Milliseconds since the epoch. */
  timestamp: number;
}

export interface PeopleSyncResult {
  peopleRecommendationsLength: number;
  /** When they were fetched, in milliseconds since the epoch. */
  timestamp: number | undefined;
}

/**
 * Answers what is typed into the omnibox, and remembers what the user makes of it. Runs in a worker
 * of its own.
 */
export interface TypeaheadSearchService {
  /**
   * Each value is the whole list. The first one has what is known here; what the cloud answers joins
   * it later, below the rows that are shown. A newer search silences the older ones of the same
   * surface (`config.tashenActionSurface`).
   */
  search(
    query: string,
    mode: Mode,
    filters: readonly SearchFilter[],
    /** What isn't said is as in `defaultTypeaheadConfig`. */
    config: Partial<TypeaheadConfig>,
  ): Observable<TypeaheadSearchEmission>;

  /** Call it on every launch of a row with the row's uuid: the order of rows learns from it. */
  registerHit(uuid: string): Promise<void>;
  trackSectionInteraction(
    sectionId: SectionId | undefined,
    interaction: SectionInteraction,
  ): Promise<void>;
  /** To be called when a URL shortcut was launched: it stands on top the next time. */
  addURLShortcutToCache(shortcut: UrlShortcutPayload): Promise<void>;

  cacheRecentQueries(queries: readonly string[]): Promise<void>;
  /** The newest first. */
  getRecentQueries(): Promise<TypedQuery[]>;
  /** Forgets a recent query. */
  remove(query: TypedQuery): Promise<void>;

  getChannelRecommendations(): Promise<ChannelResult[]>;
  getPeopleRecommendations(): Promise<PersonRecommendation[]>;

  /** Answers before the stored copy is empty as well. */
  clear(name: SubcacheName): Promise<void>;
  /** Forgets everything. */
  clearOmniboxCache(): Promise<void>;
  /** Empties what is stored; what is in memory stays until the application ends. */
  tearDown(): Promise<void>;

  /**
   * The service fetches what it recommends by itself while the user is signed in. Pages may stop and
   * start that.
   */
  startSyncPeopleRecommendations(): Promise<void>;
  cancelSyncPeopleRecommendations(): Promise<void>;
  syncPeopleRecommendations(): Promise<PeopleSyncResult>;
  /** Milliseconds since the epoch. */
  getLastPeopleRecommendationsSyncMs(): Promise<number | undefined>;
  startSyncChannelRecommendations(): Promise<void>;
  cancelSyncChannelRecommendations(): Promise<void>;
  startSyncOmniboxRecommendations(): Promise<void>;
  cancelSyncOmniboxRecommendations(): Promise<void>;
  manualSyncOmniboxRecommendations(): Promise<void>;
  /** What the scores are made of, from the feature flags. */
  startSyncWeights(): Promise<void>;
  cancelSyncWeights(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'typeahead-search': TypeaheadSearchService;
  }
}
