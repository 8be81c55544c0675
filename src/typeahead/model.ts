import type { ResultPayloads } from './row-payloads.ts';
import type { RunSummary } from './run-summary.ts';

export type * from './row-payloads.ts';
export type * from './run-summary.ts';
export type * from './typeahead-config.ts';

/**
 * The words that every part of the typeahead speaks, in every process. The values are stored in
 * caches and sent between processes: renaming one loses what users have there.
 */

/** What a query is typed for. */
export const Mode = {
  Default: 'default',
  Find: 'find',
  Ask: 'ask',
  Write: 'write',
  Organize: 'organize',
} as const;
export type Mode = ValueOf<typeof Mode>;

/** Who brings a row. */
export const SourceId = {
  SuggestedQueries: 'suggested-queries',
  RecentQueries: 'recent-queries',
  Recommendations: 'recommendations',
  URLShortcuts: 'url-shortcuts',
  Stacks: 'stacks',
  StackItems: 'stack-items',
  MathCalculations: 'math-calculations',
  SearchFilter: 'search-filters',
  CalendarEvents: 'calendar-events',
  DesktopApplications: 'desktop-applications',
  DesktopLocalFiles: 'desktop-local-files',
  RecentFiles: 'recent-files',
  Wharl: 'wharl',
  DesktopLocalSearch: 'desktop-local-search',
  AskSuggestions: 'ask-suggestions',
  RecentChats: 'recent-chats',
  DraftWithSource: 'draft-with-source',
  DraftFromTemplate: 'draft-from-template',
  DraftFromTone: 'draft-from-tone',
  DynamicSuggestions: 'dynamic-suggestions',
  FilterBar: 'ui-element',
  SearchResults: 'search-results',
  Skeleton: 'skeleton',
  Extensions: 'extensions',
} as const;
export type SourceId = ValueOf<typeof SourceId>;

/** Under which heading a row stands. */
export const SectionId = {
  Find: 'find',
  PickBackUp: 'pickBackUp',
  GetStarted: 'get-started',
  KeepExploring: 'keep-exploring',
  Recommended: 'recommended',
  Recent: 'recent',
  AskVesk: 'ask-vesk',
  Ask: 'ask',
  Organize: 'organize',
  Suggested: 'suggested',
  Create: 'create',
  DraftFromTemplate: 'draft-from-template',
  DraftFromTone: 'draft-from-tone',
  DraftFromSource: 'draft-from-source',
  DynamicSuggestions: 'dynamic-suggestions',
} as const;
export type SectionId = ValueOf<typeof SectionId>;

/** What a row is. `ResultPayloads` says what each kind holds. */
export const ResultType = {
  Stack: 'stack',
  StackItem: 'stack-item',
  PreviousQuery: 'previous-query',
  SuggestedQuery: 'suggested-query',
  URLShortcut: 'url-shortcut',
  Recommendation: 'recommendation',
  MathCalculation: 'math-calculation',
  SearchFilter: 'search-filter',
  CalendarEvent: 'calendar-event',
  DesktopFile: 'desktop-file',
  DesktopApplication: 'desktop-application',
  NativeRecommendation: 'native-recommendation',
  AskSuggestion: 'answer-suggestion',
  AskUserQuery: 'ask-user-query',
  RecentChat: 'recent-chat',
  OrganizeUserQuery: 'organize-user-query',
  DraftWithSource: 'draft-with-source',
  DraftFromTemplate: 'draft-from-template',
  DraftFromTone: 'draft-from-tone',
  WriteUserQuery: 'write-user-query',
  FilterBar: 'ui-element',
  AddApps: 'add-apps',
  ImageSimilaritySearch: 'image-similarity-search',
  Skeleton: 'skeleton',
  LoadingCompletion: 'loading-completion',
  SearchResult: 'search-result',
} as const;
export type ResultType = ValueOf<typeof ResultType>;

/** What a score is made of. Their order is the order in all lists of them. */
export const SCORING_COMPONENT_KEYS = [
  'titleMatchScore',
  'lastClickedScore',
  'frequentlyClickedScore',
  'lastBrowserViewedScore',
  'frequentlyBrowserViewedScore',
  'fileTypeScore',
  'serverScore',
] as const;
export type ScoringComponentKey = (typeof SCORING_COMPONENT_KEYS)[number];

/** A row as its source makes it. */
export type UnscoredResult<Type extends ResultType = ResultType> = {
  [T in Type]: RowExtras & {
    type: T;
    /** The same for the same thing each time, or launches of it aren't remembered. */
    uuid: string;
    result: ResultPayloads[T];
  };
}[Type];

/** A row of the typeahead. */
export type TypeaheadResult<Type extends ResultType = ResultType> = UnscoredResult<Type> & {
  /** Infinite for rows that always stand on top: such a row survives a copy, but not JSON. */
  score: number;
  scoringNotes: ScoringNotes;
  /** Score of the row's section; 0 until the rows are put into their order. */
  sectionScore: number;
};

export interface RowExtras {
  /** Without one the row stands in the flat list. */
  sectionId?: SectionId | undefined;
  hits?: Hits | undefined;
  /** The search that brought the row. */
  pipelineUuid?: string | undefined;
  metadata?: RowMetadata | undefined;
}

export interface RowMetadata extends Record<string, unknown> {
  source?: SourceId;
  /** Milliseconds that the source took. */
  latency?: number;
}

/** How often the user launched something. */
export interface Hits {
  history?: LaunchCounts | null | undefined;
  /** Milliseconds since the epoch. */
  mostRecentMs?: number | null | undefined;
}

/** Launches within the last hour, the last four hours and so on: each count includes the shorter ones. */
export interface LaunchCounts {
  last1h: number;
  last4h: number;
  last8h: number;
  last1d: number;
  last3d: number;
  last7d: number;
}

/** Why a row has its score. */
export interface ScoringNotes {
  /** The score is fixed for rows of this kind. */
  pinned: boolean;
  scoringComponents: Record<ScoringComponentKey, ScoringComponent>;
}

export interface ScoringComponent {
  /** Usually from 0 to 1; null when this says nothing about the row. */
  unweightedScore: number | null;
  /** What the component adds to the row's score. */
  weightedScore: number | null;
  configuredWeight: number;
  appliedWeight: number | null;
}

/** What a search gives, again and again until all sources have answered. */
export interface TypeaheadSearchEmission {
  /** The query as it was searched, without blanks around it. */
  effectiveQuery: string;
  /** All rows: they take the place of those before. */
  results: TypeaheadResult[];
  /** Why the cloud was asked and hasn't answered, so that more may exist than was found. */
  cloudFailure?: CloudFailure;
  debuggerSummary: RunSummary;
}

/** There is no way there, or it refuses or takes too long. */
export type CloudFailure = 'unreachable' | 'failed';

/** Makes rows of one kind. They get their score later. */
export function makeTypeaheadResult<Type extends Exclude<ResultType, 'image-similarity-search'>>(
  type: Type,
) {
  return (uuid: string, result: ResultPayloads[Type], extras: RowExtras = {}) =>
    ({ type, uuid, result, ...extras }) as UnscoredResult<Type>;
}

type ValueOf<T> = T[keyof T];
