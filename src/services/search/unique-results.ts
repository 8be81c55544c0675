import type { SearchResult } from '#api/search-result.ts';
import { firstOfEach } from '#runtime/first-of-each.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';

/**
 * The first result of each document: the same one may stand at several addresses, and this machine may
 * remember it at the one from which somebody has moved it.
 */
export function uniqueResults<Result extends SearchResult>(results: readonly Result[]): Result[] {
  return firstOfEach(results, (result) => [result.uuid, keyOf(result)]);
}

function keyOf({ uuid, url, desktopLocalFileMetadata }: SearchResult): string {
  // A path is no address: the case of its letters counts, and "#" is a part of the name.
  return url && !desktopLocalFileMetadata ? canonicalizeUrl(url) : uuid;
}
