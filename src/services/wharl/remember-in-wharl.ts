/*
 * Hands the first five results of an answer to the local index, each with the text by which it is
 * to be found. The caller gets control back before they are stored, and a rejected call is only
 * logged.
 */
import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { TaggedLogger } from '#runtime/logging/logger.ts';
import { withoutMarkup } from '#typeahead/without-markup.ts';
import type { WharlIndexEntry } from './contract.ts';

const rememberedResults = 5;

/** The first results can be found without the network from now on. Nobody waits for it. */
export function rememberInWharl(results: readonly SearchResult[], log: TaggedLogger): void {
  if (results.length === 0) return;
  getp('wharl')
    .addToWharl(results.slice(0, rememberedResults).map(toIndexEntry))
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Error updating wharl index with server results', error),
    );
}

function toIndexEntry(searchResult: SearchResult): WharlIndexEntry {
  const { title, highlights, description } = searchResult;
  const texts = [title, highlights?.body?.text?.join(' '), description];
  // A missing or empty text adds nothing, not even a space: the title "Plan" and the description
  // "Draft" without highlights give "Plan Draft".
  const contentToIndex = texts.flatMap((text) => (text ? withoutMarkup(text) : [])).join(' ');
  return { searchResult, contentToIndex };
}
