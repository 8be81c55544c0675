import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { TaggedLogger } from '#runtime/logging/logger.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch } from '#typeahead/matching/fuzzy-words.ts';
import { isNotFromChatApp } from './result-conditions.ts';

/** From so many results on, the cloud may have more than it has told of. */
const cutOffAnswer = 5;

/**
 * A document whose title has all words of the query would be in the cloud's answer: when it isn't, it
 * was deleted or renamed there, or the user may no longer see it. Nobody waits for it.
 *
 * @param results all that the cloud has found for the query, without any filters.
 */
export function forgetGoneDocuments(
  query: string,
  results: readonly SearchResult[],
  log: TaggedLogger,
): void {
  const words = wordsOf(query);
  if (words.length === 0 || results.length >= cutOffAnswer) return;
  const forget = async () => {
    const wharl = getp('wharl');
    const known = await wharl.searchWharl(query, { wharlSqlFilters: [isNotFromChatApp] });
    const found = new Set(results.map(({ uuid }) => uuid));
    const gone = known.filter(({ uuid, title }) => {
      const titleWords = new Set(wordsOf(title));
      return !found.has(uuid) && words.every((word) => titleWords.has(word));
    });
    if (gone.length > 0) await wharl.removeFromWharl(gone);
  };
  forget().catch((error: unknown) =>
    log.errorRemoteNoPii('Deleted documents may still be found on this machine', error),
  );
}

function wordsOf(text: string): string[] {
  return tokenizeForMatch(foldText(text));
}
