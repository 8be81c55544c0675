import type { SearchResult } from '#api/search-result.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';

/** The first result of each document: the same one may stand at several addresses. */
export function uniqueResults<Result extends SearchResult>(results: readonly Result[]): Result[] {
  const seen = new Set<string>();
  return results.filter((result) => {
    const key = keyOf(result);
    return !seen.has(key) && seen.add(key);
  });
}

function keyOf({ uuid, url, desktopLocalFileMetadata }: SearchResult): string {
  // A path is no address: the case of its letters counts, and "#" is a part of the name.
  return url && !desktopLocalFileMetadata ? canonicalizeUrl(url) : uuid;
}
