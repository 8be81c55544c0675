import type { SearchResult } from '#api/search-result.ts';
import { escapeMarkup } from './highlight.ts';

/** Pages of one site with the same title of which a search shows no more. */
const mostAlike = 3;

/**
 * Leaves out what the user couldn't tell apart from the results before it. The others show what sets
 * them apart: their text, or else their address.
 */
export function thinOutSameSite(results: readonly SearchResult[]): SearchResult[] {
  const groups = Map.groupBy(results, ({ url, title }) =>
    JSON.stringify([URL.parse(url ?? '')?.hostname ?? 'unknown', title]),
  );
  const shown = new Map<SearchResult, SearchResult>();
  for (const group of groups.values()) {
    const first = group.slice(0, mostAlike);
    for (const result of first) {
      const isDistinct =
        group.length === 1 ||
        (textOf(result) !== '' &&
          !group.some((other) => other.url !== result.url && textOf(other) === textOf(result)));
      const address = { body: { text: [escapeMarkup(result.url ?? '')] } };
      shown.set(result, isDistinct ? result : { ...result, highlights: address });
    }
  }
  return results.flatMap((result) => shown.get(result) ?? []);
}

function textOf({ highlights }: SearchResult): string {
  return highlights?.body?.text?.join(' ') ?? '';
}
