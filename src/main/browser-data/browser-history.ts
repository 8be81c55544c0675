export const supportedBrowsers = ['chrome', 'edge', 'firefox'] as const;

export type BrowserKey = (typeof supportedBrowsers)[number];

export interface BrowserHistoryOptions {
  browser: BrowserKey;
  /** Name of the profile's folder. */
  profile: string;
  limit?: number;
  /** Milliseconds since the epoch. */
  sinceTimestamp?: number;
  /** Only pages whose address begins with one of these. */
  urlPrefixFilter?: readonly string[];
  /** Also pages that aren't meant for the search. */
  skipIngestionFilters?: boolean;
}

export type BrowserHistoryQuery<Visit> = (options: BrowserHistoryOptions) => Promise<Visit[]>;

/** One query for all browsers. Edge keeps its history as Chrome does. */
export function createBrowserHistoryQuery<Visit>({
  queryChromiumHistory,
  queryFirefoxHistory,
}: Record<
  'queryChromiumHistory' | 'queryFirefoxHistory',
  BrowserHistoryQuery<Visit>
>): BrowserHistoryQuery<Visit> {
  return (options) =>
    options.browser === 'firefox' ? queryFirefoxHistory(options) : queryChromiumHistory(options);
}
