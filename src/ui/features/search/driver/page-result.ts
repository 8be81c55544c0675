import type { SearchResultSource } from '#services/search/contract.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';
import { isDesktopLocalFileResult, type ReportedResult } from '#ui/features/results/entry.ts';

/** A result of the page. Those that the omnibox has handed over say less of themselves. */
export type PageResult = ReportedResult;

/** The omnibox gets its results from the cloud. */
export function sourceOf({ searchResultSource }: PageResult): SearchResultSource {
  return searchResultSource ?? 'server';
}

/** By this the cloud's results, and those of apps, are ranked among themselves. */
export function serverScoreOf({ score, relevanceScore }: PageResult): number {
  return score ?? relevanceScore ?? 0;
}

/** The same for every result that leads to the same document. */
export function identityOf(result: PageResult): string {
  const { url, uuid } = result;
  // A path is no address: the case of its letters counts.
  return url && !isDesktopLocalFileResult(result) ? canonicalizeUrl(url) : uuid;
}
