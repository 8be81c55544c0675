import type { Stack } from '#api/records/stack.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { RecentCounts, SearchResult, TypeaheadRecommendation } from '#api/search-result.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';

export type { CalendarEvent };

/** What the rows of each kind hold. */
export interface ResultPayloads {
  stack: Stack;
  'stack-item': StackItemRecord;
  'previous-query': TypedQuery;
  'suggested-query': TypedQuery;
  'url-shortcut': UrlShortcutPayload;
  recommendation: RecommendedDocument;
  'math-calculation': CalculationPayload;
  'search-filter': SearchFilter;
  'calendar-event': CalendarEvent;
  'desktop-file': FoundDocument;
  'desktop-application': FoundDocument;
  'native-recommendation': RecommendedDocument;
  'answer-suggestion': OfferedSuggestion;
  'ask-user-query': TypedQuery;
  'recent-chat': RecentChat;
  'organize-user-query': TypedQuery;
  'draft-with-source': RecommendedDocument;
  'draft-from-template': TemplatePayload;
  'draft-from-tone': TonePayload;
  'write-user-query': TypedQuery;
  'ui-element': { uuid: string };
  'add-apps': { uuid: string; title: string; subtitle: string };
  'image-similarity-search': { uuid: string; previewUrl: string; fileName: string };
  skeleton: { uuid: string; proxyType: 'search-result' };
  'loading-completion': LiveEndPayload;
  'search-result': FoundDocument;
}

export interface TypedQuery {
  uuid: string;
  query: string;
}

/**
 * A search result, wherever it was found. What comes from this machine fills in only some of its
 * fields; where a number for its relevance is known, `score` has it.
 */
export type FoundDocument = Partial<SearchResult> &
  Pick<SearchResult, 'uuid' | 'title'> &
  SeenBefore & {
    score?: number | null | undefined;
    /** "SETTING" for a page of the system's settings. */
    desktopApplicationMetadata?: { type: string; version?: string | undefined } | undefined;
  };

/** A document that the user is likely to want next. */
export type RecommendedDocument = Partial<Omit<SearchResult, 'url' | 'logicalType'>> &
  Partial<Omit<TypeaheadRecommendation, 'uuid' | 'title'>> &
  Pick<TypeaheadRecommendation, 'uuid' | 'title'> & {
    score?: number | null | undefined;
    /** Set when another search brought it. */
    remotePipelineUuid?: string | undefined;
    predictionId?: string | undefined;
    /** When that search was made, in milliseconds since the epoch. */
    liveSearchAtMs?: number | undefined;
  };

/** What is known of the user's earlier visits. */
interface SeenBefore {
  clicks?: RecentCounts | null | undefined;
  lastClickedMs?: number | null | undefined;
}

/** A link of the user's stacks, once for all stacks that have it. */
export interface StackItemRecord {
  /** Follows from the address. */
  uuid: string;
  /** As the stack's page calls it. */
  name: string;
  url: string;
  description: {
    content?: string | undefined;
    lastModifiedTime?: number | undefined;
    creatorEmail?: string | undefined;
  } | null;
  creator: {
    displayName?: string | undefined;
    email?: string | undefined;
    profilePhotoUrl?: string | undefined;
  } | null;
  parentSectionId?: string | undefined;
  sortKey?: string | undefined;
  /** Seconds since the epoch. */
  lastModifiedTime?: number | undefined;
  /** The stacks that have it. */
  stackIds: { name: string; namespaceId: string }[];
  custom_name?: string | undefined;
  metadata_title?: string | undefined;
}

/** A question that the user may want to ask. */
export interface OfferedSuggestion {
  uuid: string;
  text: string;
  score?: number | undefined;
  /** Everybody gets the same suggestion. */
  isStaticSuggestion?: boolean | undefined;
  /** The user has asked it. */
  isUsed?: boolean | undefined;
}

export interface RecentChat {
  uuid: string;
  title: string;
  /** The id under which the cloud keeps the chat. */
  serverConversationId?: string | undefined;
}

export interface TemplatePayload {
  uuid: string;
  templateId: string;
  title: string;
  /** Shown in place of what the row would say. */
  customRenderOverride?: { title: string; subtitle: string } | undefined;
}

export interface TonePayload {
  uuid: string;
  voiceId: string;
  title: string;
}

/** Tells that a live source has ended, and how. Never shown. */
export interface LiveEndPayload {
  uuid: string;
  proxyType: 'search-result';
  terminalStatus: LiveStatus;
  /** The source couldn't even be asked. */
  isUnreachable?: boolean;
}

export type LiveStatus = 'success' | 'timeout' | 'error';

/** A command such as "/g" that opens an address made from the words after it. */
export interface UrlShortcutPayload {
  uuid: string;
  /** Each begins with "/", in lower case. */
  hotwords: readonly string[];
  urlTemplate: string;
  /** Key of the row's text. */
  titleTemplate: string;
  /** Only the maker's own people see the row. */
  havlundersOnly: boolean;
  icon?: { lightUrl: string; darkUrl: string } | undefined;
  /** The app that it leads to, whose logo shows where the icon can't be had. */
  app?: string | undefined;
  /** Offered to users who have connected one of these. */
  supportedConnectors?: readonly string[] | undefined;
  /** Milliseconds since the epoch: when the row was made or, in the cache, last launched. */
  timestamp: number;
  parameters: {
    /** The one of `hotwords` that was typed, or is being typed. */
    activeHotword: string;
    /** How many words the address takes. */
    count: number;
    /** What to open; empty when the words don't suffice for it. */
    url: string;
    /** How many words there are. */
    chunks: number;
    matches: readonly string[];
    highlightWords: readonly string[];
    complete: boolean;
    /** The hotword is typed out. */
    matched: boolean;
    title: { type: 'shortcut'; template: string; query: string };
  };
}

export interface CalculationPayload {
  uuid: string;
  query: string;
  /** The result in the user's number format. */
  answer: string;
}
