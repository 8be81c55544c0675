import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { TaggedLogger } from '#runtime/logging/logger.ts';
import { isKnownHereOnly } from '#typeahead/is-on-this-machine.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch } from '#typeahead/matching/fuzzy-words.ts';

/** Milliseconds. Whoever types on finds the same documents with each letter. */
const answerLifetimeMs = 60_000;
const mostAnswers = 1000;

/** What the cloud has said lately, by the ids of the documents. */
const answers = new Map<string, { isGone: boolean; expiry: number }>();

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
  const findAll = async () => {
    const known = await getp('wharl').searchWharl(query);
    const gone = findGoneDocuments(query, known, results);
    const unsure = findUnsure(known, [...results, ...gone]);
    return [...gone, ...(await askForGoneDocuments(unsure))];
  };
  if (wordsOf(query).length > 0) takeFromWharl(findAll(), log);
}

/** Takes documents from the index of this machine as soon as they are known to be gone. Nobody waits for it. */
export function takeFromWharl(gone: Promise<readonly SearchResult[]>, log: TaggedLogger): void {
  gone
    .then(async (documents) => {
      if (documents.length > 0) await getp('wharl').removeFromWharl(documents);
    })
    .catch((error: unknown) =>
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

/**
 * Documents known from earlier answers that are missing in this one: they were deleted, or taken from the
 * user, or the cloud only has better ones. Stacks have their own list, and the cloud doesn't tell of them
 * by id.
 */
export function findUnsure<Known extends SearchResult>(
  known: readonly Known[],
  results: readonly SearchResult[],
): Known[] {
  const found = new Set(results.map(({ uuid }) => uuid));
  return known.filter(
    (document) =>
      !found.has(document.uuid) &&
      !isKnownHereOnly(document) &&
      document.brandedType !== 'VeskStacksPage',
  );
}

/** Which of the documents the user can no longer open. None while the cloud can't be asked. */
export async function askForGoneDocuments<Known extends SearchResult>(
  documents: readonly Known[],
): Promise<Known[]> {
  const unanswered = documents.filter(({ uuid }) => !answerFor(uuid));
  if (unanswered.length > 0) {
    const { results = [] } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: unanswered.map(({ uuid }) => ({ link_type: { '.tag': 'uuid', uuid } })),
      include_body: false,
    });
    const expiry = Date.now() + answerLifetimeMs;
    if (answers.size > mostAnswers) answers.clear();
    // The answers stand in the order of the questions.
    results.forEach(({ error_code: error }, place) => {
      const uuid = unanswered[place]?.uuid;
      if (uuid) answers.set(uuid, { isGone: Boolean(error), expiry });
    });
  }
  return documents.filter(({ uuid }) => answerFor(uuid)?.isGone);
}

function answerFor(uuid: string) {
  const answer = answers.get(uuid);
  return answer && answer.expiry > Date.now() ? answer : undefined;
}

/** From so many results on, the cloud may have more than it has told of. */
const cutOffAnswer = 5;

function tellsWhatIsGone(query: string, results: readonly SearchResult[]): boolean {
  return results.length < cutOffAnswer && wordsOf(query).length > 0;
}

function wordsOf(text: string): string[] {
  return tokenizeForMatch(foldText(text));
}
