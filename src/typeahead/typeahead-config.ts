import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import type { CalendarEvent, OfferedSuggestion, RecentChat } from './row-payloads.ts';

/** What a page tells about itself and its user with every search. Crosses processes: data only. */
export interface TypeaheadConfig {
  /** The user is one of the maker's own people; false until that is known. */
  doRivizorer: boolean;
  connections: readonly TypeaheadConnection[];
  /** Every filter that the user could set, as it is typed: "in:googledrive". */
  allFiltersSet: ReadonlySet<string>;
  isRecentQueriesEnabled: boolean;
  /** Offered while the cloud has no suggestions. */
  demoSuggestions: readonly OfferedSuggestion[];
  /** The query that the page was opened with. */
  initialQuery?: string | undefined;
  /** The search runs in the launcher. */
  isDualModeLauncher?: boolean | undefined;
  /** Where the search runs: "launcher", "persistent", "modal" or "sources_search". */
  tashenActionSurface?: string | undefined;
  /** The page would rather start a chat than a search. */
  isChatForwardSurface: boolean;
  /** Rows that the cloud's results may take, or their placeholders; 3 when absent. */
  liveResultsLimit?: number | undefined;
  /** Value of a flag. Local files are only searched while it is "V1". */
  isTypeaheadOSSearchEnabled: string;
  isTypeaheadQ2ImprovementsEnabled: boolean;
  /** The page tells searches from questions by what is typed, and puts the likelier row first. */
  shouldUseKeystrokeQueryIntent: boolean;
  isDynamicSuggestionsEnabled: boolean;
  /** Only a few rows while nothing is typed. */
  isZeroStateSuggestionCapEnabled: boolean;
  /** Names of files that are being attached. */
  attachmentUploadFilenames?: readonly string[];
  debuggerOptions?: { isActive: boolean };
  recentChats: readonly RecentChat[];
  /** What the launcher offers while nothing is typed. */
  calendarEvents: readonly CalendarEvent[];
  isModalSurface?: boolean | undefined;
  /** Examples that came with the account. They aren't offered. */
  demoContent?: readonly { uuid: string; url: string }[] | undefined;
}

/** Letters from which on the cloud is asked: fewer tell too little. */
export const shortestCloudQuery = 3;

/** A connection together with the app that it belongs to. */
export type TypeaheadConnection = ConnectionRecord & { connector?: ConnectorRecord | undefined };

/** What holds where a page says nothing. */
export const defaultTypeaheadConfig: TypeaheadConfig = {
  doRivizorer: false,
  connections: [],
  recentChats: [],
  isRecentQueriesEnabled: true,
  demoSuggestions: [],
  allFiltersSet: new Set(),
  calendarEvents: [],
  isChatForwardSurface: false,
  isTypeaheadOSSearchEnabled: 'OFF',
  isZeroStateSuggestionCapEnabled: false,
  attachmentUploadFilenames: [],
  liveResultsLimit: 3,
  isTypeaheadQ2ImprovementsEnabled: false,
  shouldUseKeystrokeQueryIntent: false,
  isDynamicSuggestionsEnabled: false,
  debuggerOptions: { isActive: false },
};
