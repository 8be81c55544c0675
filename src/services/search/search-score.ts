import type { SearchResult } from '#api/search-result.ts';

/**
 * How well a result answers the query, from 0 to 1. Every source is measured alike: by the title and,
 * where its source tells it, by the relevance that it has there.
 */
export function searchScore(
  query: string,
  { title, relevanceScore }: Pick<SearchResult, 'title' | 'relevanceScore'>,
): number {
  const similarity =
    0.95 * jaccardIndex(wordsOf(query), wordsOf(title)) +
    0.05 * jaccardIndex(lettersOf(query), lettersOf(title));
  return relevanceScore ? 0.65 * similarity + 0.35 * relevanceScore : similarity;
}

function wordsOf(text: string): Set<string> {
  return new Set(text.toLowerCase().match(/\S+/g));
}

function lettersOf(text: string): Set<string> {
  return new Set(text.toLowerCase().replace(/\s+/g, ''));
}

/** The share of all members that both sets have. */
function jaccardIndex(a: ReadonlySet<string>, b: ReadonlySet<string>): number {
  const shared = [...a].filter((member) => b.has(member)).length;
  const all = a.size + b.size - shared;
  return all && shared / all;
}
