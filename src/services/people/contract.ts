export interface SuggestionOptions {
  /** 5 when absent. */
  limit?: number;
  returnTeamMembersIfEmpty?: boolean;
}

/** Somebody whom the user is likely to look for or to share with. */
export interface SuggestedPerson {
  accountId: string;
  displayName: string;
  email: string;
  profilePhotoUrl?: string;
  score: number;
}

export interface PeopleTypeaheadSuggestion {
  accountId: string;
  score: number;
  predictionId: string;
  reason: string;
}

export interface SharingTargetPerson {
  displayName: string;
  email?: string;
  profilePhotoUrl?: string;
  sortKey?: string;
}

/** People of the user's account and team. */
export interface PeopleService {
  /** Empty when the cloud doesn't answer. Calls at the same time share the first one's options. */
  getPeopleSuggestions(options?: SuggestionOptions): Promise<SuggestedPerson[]>;
  getPeopleSuggestionsOrThrow(options?: SuggestionOptions): Promise<SuggestedPerson[]>;
  getPeopleTypeaheadSuggestions(): Promise<PeopleTypeaheadSuggestion[]>;
  /** People by name or e-mail address, the most likely first. */
  performPeopleSearch(query: string): Promise<SharingTargetPerson[]>;
  tearDown(): void;
}

declare module '#mesh/services.ts' {
  interface Services {
    people: PeopleService;
  }
}
