import type { Tagged } from './records/tagged.ts';

/** A hit of the content search, from whichever source. Times are milliseconds since the epoch. */
export interface SearchResult {
  uuid: string;
  attachments: unknown[];
  connectorInfo: ConnectorInfo;
  displayIconOverride: (Tagged & Record<string, unknown>) | null;
  recordType: Tagged;
  upstreamId: string | null;
  title: string;
  url: string | null;
  description: string | null;
  additionalLinks: string[];
  conferenceLinks: { link?: string }[];
  email: string | null;
  profileImageUrl: string | null;
  startTime: number | null;
  endTime: number | null;
  isAllDay: boolean | null;
  location: string | null;
  /** Spelled like this wherever it is stored. */
  providerUpdateAtMs: number | null;
  providerCreatedAtMs: number | null;
  updatedAtMs: number | null;
  summarizable: Tagged | null;
  /** Texts with the matching words in "em" tags, by the name of the field that they come from. */
  highlights: Record<string, { text?: string[] }> | null;
  transcriptHighlights?: { segments: TranscriptSegment[] } | undefined;
  recurringEventId: string | null;
  searchRequestId: string;
  analyticsTraceId: string;
  relevanceScore: number;
  brandedType: string | null;
  id3p: string | null;
  fileTypeInfo?: FileTypeInfo | undefined;
  brandedSiteInfo?: { name?: string; icon?: IconUrls } | undefined;
  dataSource?: Record<string, unknown> | undefined;
  parent?: ({ displayName?: string } & Record<string, unknown>) | undefined;
  sender?: Person | undefined;
  creator?: Person | undefined;
  lastModifier?: Person | undefined;
  /** As the cloud sends them. */
  attendees: { display_name?: string; email?: string; profile_image_url?: string }[];
  sourceIndexType?: Tagged | undefined;
  curations: unknown[];
  virtualPath: string[];
  mimeType: string | null;
  status: string | null;
  priority: string | null;
  category: string | null;
  assignedTo?: Person | undefined;
  tags: unknown[];
  referenceId: string | null;
  /** What the source app calls it, such as "channel". */
  logicalType?: string | undefined;
  /** Whoever changed it, when the search asked for changes by a person. */
  filteredModifier?: { author: Person; modifiedAtMs: number | null } | undefined;
  channel?: Channel | undefined;
  messages?: Record<string, unknown>[] | undefined;
  relatedDocuments: RelatedDocument[];
  media?: Record<string, unknown> | undefined;
  ocrResult?: { ocrText?: string; matchedOnOcr?: boolean } | undefined;
  videoSummary: VideoSummaryHighlights | null;
  previewUrl: string | null;
  preview: string | null;
  body?: string | undefined;
  fileTypeExtraData?: { salesforce: SalesforceFields } | undefined;
  /** Only files on this machine have it. */
  desktopLocalFileMetadata?: DesktopLocalFileMetadata | undefined;
}

export interface DesktopLocalFileMetadata {
  /** What the system calls its kind, such as "pdf" or "folder". */
  type: string;
  itemTypes: string[];
  /** Names of the folders that lead to it. */
  pathSegments: string[];
}

export interface ConnectorInfo {
  connectorId: string;
  /** A tag from the search, a number from the assistant. */
  connectorType: Tagged | string | number;
  connectorName: string;
  displayName: string;
  connectorIconUrl: string;
  platform: Tagged | string | number | null;
  icon?: IconUrls | undefined;
}

export interface IconUrls {
  lightUrl?: string;
  darkUrl?: string;
  lightPngUrl?: string;
  darkPngUrl?: string;
}

export interface FileTypeInfo {
  id?: string;
  displayName?: string;
  icon?: IconUrls;
}

export interface Person {
  displayName?: string;
  email?: string;
  profileImageUrl?: string;
}

export interface Channel {
  id?: string;
  name?: string;
  url?: string;
  type?: Tagged;
  createdAtMs?: number;
  members?: (Person & { aliasHandle?: string; profileLink?: string })[];
}

export interface TranscriptSegment {
  startTimeSeconds?: number;
  endTimeSeconds?: number;
  text?: string;
}

export interface RelatedDocument {
  title: string;
  uuid: string;
  url: string;
  creator?: Person | undefined;
  lastModifier?: Person | undefined;
  providerUpdatedAtMs?: number | undefined;
  startTime?: number | undefined;
  brandedType?: string | undefined;
  connectorInfo: ConnectorInfo | null;
  highlights?: Record<string, { text?: string[] }> | undefined;
  relevanceScore?: number | undefined;
  imageCosineSimilarity?: number | undefined;
  retrieverRecords: Record<string, unknown>[];
}

export interface VideoSummaryHighlights {
  videoLevelSummary?: { summaryTextHighlightFragment?: string | undefined } | undefined;
  episodeSummaries: {
    episodeIndex?: number | undefined;
    /** Seconds from the start of the video. */
    startTime?: number | undefined;
    endTime?: number | undefined;
    summaryTextHighlightFragment?: string | undefined;
    fullSummaryText?: string | undefined;
  }[];
}

/** Read from the text of a Salesforce record. */
export interface SalesforceFields {
  amount?: number | undefined;
  /** "2026-03-31" */
  closeDate?: string | undefined;
  stageName?: string | undefined;
  status?: string | undefined;
}

/** A document that the user is likely to want next. */
export interface TypeaheadRecommendation
  extends Pick<
    SearchResult,
    | 'uuid'
    | 'title'
    | 'recordType'
    | 'connectorInfo'
    | 'fileTypeInfo'
    | 'brandedSiteInfo'
    | 'parent'
    | 'sender'
    | 'lastModifier'
    | 'creator'
    | 'summarizable'
    | 'virtualPath'
    | 'mimeType'
    | 'priority'
    | 'category'
    | 'referenceId'
    | 'previewUrl'
    | 'id3p'
    | 'status'
    | 'assignedTo'
    | 'tags'
    | 'highlights'
    | 'channel'
  > {
  url: string;
  logicalType: string | null;
  lastClickedMs: number | null;
  clicks: RecentCounts | null;
  lastBrowserViewMs: number | null;
  browserViewsHistory: (RecentCounts & { last30d: number }) | null;
  providerUpdateAtMs?: number | undefined;
  typeaheadRecommendationRequestId: string;
  resultSource: string;
}

/** How often something happened within the last hour, four hours and so on. */
export interface RecentCounts {
  last1h: number;
  last4h: number;
  last8h: number;
  last1d: number;
  last3d: number;
  last7d: number;
}
