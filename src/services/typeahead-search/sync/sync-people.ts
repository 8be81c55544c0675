/*
 * Collects people from three sources into one list for the cache: suggestions from the people
 * service, people named on cached documents, and the user. The suggestions take over the
 * typeahead's scores where it has any. All are then reduced to one record for each email address,
 * where the order of the sources decides who wins. The caller learns the size of the list and its
 * time, also when the sync wasn't due and the cached list stays.
 */
import { getp } from '#mesh/services.ts';
import type { PeopleTypeaheadSuggestion, SuggestedPerson } from '#services/people/contract.ts';
import type { RecommendedDocument } from '#typeahead/model.ts';
import { personId } from '#typeahead/row-ids.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import type { PeopleSyncResult, PersonRecommendation } from '../contract.ts';
import { createSyncLog, isSyncDue } from './sync-log.ts';

export const peopleSyncIntervalMs = 20 * 60_000;
const mostSuggestions = 100;

const log = createSyncLog('people-recommendations');

/** People whom the user is likely to look for. `isForced` doesn't ask whether it is time. */
export async function syncPeople(
  cache: TypeaheadCacheStore,
  isForced = false,
): Promise<PeopleSyncResult> {
  const last = cache.metadata.lastPeopleRecommendationsSyncMs;
  if (!isForced && !isSyncDue(last, 'people-recommendations', peopleSyncIntervalMs)) {
    // Here `last` is set, since a missing time would have made the sync due.
    const { length } = cache.all('people-recommendations');
    return { peopleRecommendationsLength: length, timestamp: last };
  }
  try {
    const service = getp('people');
    // If one of the three requests fails, the whole sync fails before the cache is touched, and
    // the former people stay.
    const [ranked, suggested, account] = await Promise.all([
      service.getPeopleTypeaheadSuggestions(),
      service.getPeopleSuggestionsOrThrow({
        limit: mostSuggestions,
        returnTeamMembersIfEmpty: true,
      }),
      getp('vesk-auth').getCurrentAccount(),
    ]);
    const { merged, matches } = mergeScores(suggested, ranked);
    log.count(ranked.length, { object_type: 'people_typeahead_suggestions' });
    log.count(merged.length, { object_type: 'get_people_suggestions' });
    log.count(matches, { object_type: 'people_suggestions_matched_with_typeahead_scores' });
    log.succeed();

    // Nobody suggests them to themselves, but they look for what they have written.
    const user = {
      email: account?.email,
      displayName: account?.name?.display_name,
      profilePhotoUrl: account?.profile_photo_url,
    };
    // These documents come from the cache and aren't fetched here, so the people on them are as
    // recent as the last document sync.
    const known = peopleOf(cache.all('omnibox-recommendations'));
    // The order is the precedence: somebody who is both suggested and on a document keeps the
    // suggested record with its score. The user comes last, and so adds a record only when no
    // other source has that address.
    const people = toRecords([...merged, ...known, user]);
    await cache.replace('people-recommendations', people);
    log.finish(people.length);
    const timestamp = Date.now();
    // Saved after the replacement, so that a failed sync stays due.
    await cache.saveMetadata({ lastPeopleRecommendationsSyncMs: timestamp });
    return { peopleRecommendationsLength: people.length, timestamp };
  } catch (error) {
    log.fail(error);
    throw error;
  }
}

/** The typeahead's own scores count before the general ones. */
function mergeScores(
  suggested: readonly SuggestedPerson[],
  ranked: readonly PeopleTypeaheadSuggestion[],
) {
  // The ranked list lends nothing but scores: an account that isn't among the suggestions is left
  // out. If Bo is suggested with 1 and ranked with 9, the merged record has 9.
  const scores = new Map(ranked.map(({ accountId, score }) => [accountId, score]));
  let matches = 0;
  const merged = suggested.map((person) => {
    const score = scores.get(person.accountId);
    // Compared with undefined, because a score of 0 is a match as well.
    if (score === undefined) return person;
    matches++;
    return { ...person, score };
  });
  return { merged, matches };
}

/**
 * The sources know different amounts, so every field may be missing. The `uuid` is left out
 * because `toRecords` makes it from the address.
 */
type Somebody = Partial<Omit<PersonRecommendation, 'uuid'>>;

/** Who works on the documents that the user works with. */
function peopleOf(documents: readonly RecommendedDocument[]): Somebody[] {
  return documents.flatMap(({ creator, lastModifier, sender }) =>
    [creator, lastModifier, sender].flatMap((person) =>
      person
        ? {
            email: person.email,
            displayName: person.displayName,
            profilePhotoUrl: person.profileImageUrl,
          }
        : [],
    ),
  );
}

/** Each person once, as the first source knows them. Without an address they can't be told apart. */
function toRecords(people: readonly Somebody[]): PersonRecommendation[] {
  const byEmail = new Map<string, PersonRecommendation>();
  for (const { email, displayName, profilePhotoUrl, score } of people) {
    const key = email?.toLowerCase();
    if (!email || !key || byEmail.has(key)) continue;
    byEmail.set(key, { uuid: personId(key), email, displayName, profilePhotoUrl, score });
  }
  return [...byEmail.values()];
}
