import type { Observable } from 'rxjs';

/** What is known of a link. */
export interface UrlMetadata {
  /** The address as the caller has written it. */
  url: string;
  /** The web address of the document behind it. */
  webUrl?: string | undefined;
  title: string;
  /** Empty for documents of connected apps. */
  faviconUrl: string;
  /** Empty until it is known. */
  thumbnailUrl: string;
  /** Id of a document that the search knows. */
  uuid?: string | undefined;
  /** Always absent. */
  summarizableTag?: undefined;
  /** "ok" when the assistant can read the document. */
  summarizableStatus?: string | undefined;
  /** Milliseconds since the epoch, as the next one. */
  lastFetched: number;
  contentLastModifiedMs: number | null;
  previewUrl: string | null;
  /** The calls that it comes from, the one for the document first. */
  trace: { source: string; traceId: string }[];
}

export interface UrlMetadataOptions {
  /** Milliseconds after which an entry is fetched anew; 0 fetches always. */
  timeToLive?: number;
  /** True for people who aren't signed in. */
  isPublicPreview?: boolean;
}

/** Titles, icons and previews of links, kept on this machine. */
export interface UrlMetadataService {
  /**
   * What is known now, by URL, then again after each change. Links that nothing is known of are
   * missing. What is old or missing is fetched meanwhile.
   */
  metadataForUrls(
    items: { url: string }[],
    options?: UrlMetadataOptions,
  ): Observable<Record<string, UrlMetadata>>;
  /** Forgets a link. Who follows it keeps what they have until the next change. */
  invalidateUrlMetadata(url: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'url-metadata': UrlMetadataService;
  }
}
