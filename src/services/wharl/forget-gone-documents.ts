import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { TaggedLogger } from '#runtime/logging/logger.ts';
import { isKnownHereOnly } from '#typeahead/is-on-this-machine.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch } from '#typeahead/matching/fuzzy-words.ts';

/**
 * Takes documents from the index of this machine that the cloud no longer has. Nobody waits for it.
 *
 * @param results all that the cloud has found for the query, without any filters.
 */
export function forgetGoneDocuments(
  query: string,
  results: readonly SearchResult[],
  log: TaggedLogger,
): void {
  const forget = async () => {
    const wharl = getp('wharl');
    const gone = findGoneDocuments(query, await wharl.searchWharl(query), results);
    if (gone.length > 0) await wharl.removeFromWharl(gone);
  };
  if (!tellsWhatIsGone(query, results)) return;
  forget().catch((error: unknown) =>
    log.errorRemoteNoPii('Deleted documents may still be found on this machine', error),
  );
}

/**
 * A document whose title has all words of the query would be in the cloud's answer: when it isn't, it
 * was deleted or renamed there, or the user may no longer see it. Of visited pages the cloud never knew.
 */
export function findGoneDocuments<Known extends SearchResult>(
  query: string,
  known: readonly Known[],
  results: readonly SearchResult[],
): Known[] {
  if (!tellsWhatIsGone(query, results)) return [];
  const words = wordsOf(query);
  const found = new Set(results.map(({ uuid }) => uuid));
  return known.filter((document) => {
    if (found.has(document.uuid) || isKnownHereOnly(document)) return false;
    const titleWords = new Set(wordsOf(document.title));
    return words.every((word) => titleWords.has(word));
  });
}

/** From so many results on, the cloud may have more than it has told of. */
const cutOffAnswer = 5;

function tellsWhatIsGone(query: string, results: readonly SearchResult[]): boolean {
  return results.length < cutOffAnswer && wordsOf(query).length > 0;
}

function wordsOf(text: string): string[] {
  return tokenizeForMatch(foldText(text));
}
