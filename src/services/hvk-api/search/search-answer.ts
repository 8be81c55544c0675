import type { SearchResult } from '#api/search-result.ts';

export interface SearchResults {
  results: SearchResult[];
  /** Media that the search ranked as a block of their own. */
  blockRankedResults: SearchResult[];
  annotations?: QueryAnnotations | undefined;
}

/** How the search understood the query. */
export interface QueryAnnotations {
  originalQuery?: string | undefined;
  /** What was searched for, when the spelling was corrected. */
  correctedQuery?: string | undefined;
  tokens: { token?: string | undefined; originalToken?: string | undefined }[];
  /** Filters that the query expressed in words. */
  detectedFilters: { filterType: string; filterValue: string; originalQueryTerm: string }[];
}

/** How media are matched. */
export type MultimediaSearchMode = 'All' | 'Visual' | 'Text' | 'Filename';

/** A chat channel of a connected app, for the user to choose. */
export interface ChannelResult {
  uuid: string;
  name: string;
  /** Such as "channel_type_public". */
  type?: string | undefined;
  brandedType?: string | undefined;
}

export interface VideoSummary {
  videoLevelSummary: { fullSummaryText?: string | undefined };
  episodeSummaries: {
    episodeIndex: number;
    /** Seconds from the start of the video. */
    startTime: number;
    endTime: number;
    fullSummaryText: string;
    title?: string | undefined;
    /** Keywords of all that is seen. */
    visuals: string[];
  }[];
}
