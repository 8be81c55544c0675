/*
 * Fetches suggested people and search results from the cloud and reshapes them into the service's
 * own types. Two of the calls are shared: whoever asks while a request is under way waits for that
 * one. Nothing is cached once a request has settled. Logging out, or `tearDown`, detaches requests
 * under way so that later callers start new ones.
 */
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type {
  PeopleTypeaheadSuggestion,
  SharingTargetPerson,
  SuggestedPerson,
  SuggestionOptions,
} from './contract.ts';

const logger = tagged('people-service');
const cloud = getp('hvk-api');

export function startPeopleService() {
  // The catch sits inside the shared call, so callers who joined get the empty list as well.
  // `getPeopleSuggestionsOrThrow` uses `fetchSuggestions` directly and thus neither shares nor
  // hides a failure.
  const suggestions = sharedCall((options?: SuggestionOptions) =>
    fetchSuggestions(options).catch((error: unknown) => {
      logger.debug('[suggestions] caught error calling searchSuggestionGetPeopleSuggestion', error);
      return [];
    }),
  );
  const typeaheadSuggestions = sharedCall(fetchTypeaheadSuggestions);
  // Cancels nothing: those already waiting still get their answer, but whoever calls after a
  // logout doesn't join a request from before it.
  const tearDown = () => {
    suggestions.forget();
    typeaheadSuggestions.forget();
  };
  registerLogoutCallback('people', tearDown);

  return provide(
    'people',
    {
      getPeopleSuggestions: suggestions.call,
      getPeopleSuggestionsOrThrow: fetchSuggestions,
      getPeopleTypeaheadSuggestions: typeaheadSuggestions.call,
      performPeopleSearch,
      tearDown,
    },
    { dependencies: ['hvk-api'] },
  );
}

/** Whoever calls while a call is under way gets that one's result. */
function sharedCall<Args extends readonly unknown[], Result>(
  start: (...args: Args) => Promise<Result>,
) {
  let pending: Promise<Result> | undefined;
  return {
    async call(...args: Args): Promise<Result> {
      // Arguments count only when nothing is pending; a later caller's are dropped.
      pending ??= start(...args);
      // Kept apart because `forget` and a newer call can change `pending` during the wait.
      const current = pending;
      try {
        return await current;
      } finally {
        // Clears its own entry only. If A is forgotten and B starts, A's end finds B in `pending`
        // and leaves it, so callers can still join B. This also runs on failure, so the next call
        // tries again.
        if (pending === current) pending = undefined;
      }
    },
    forget() {
      pending = undefined;
    },
  };
}

async function fetchSuggestions(options: SuggestionOptions = {}): Promise<SuggestedPerson[]> {
  const { limit = 5, returnTeamMembersIfEmpty = false } = options;
  const { people_suggestions = [] } = await cloud.callApiV2('searchSuggestionGetPeopleSuggestion', {
    num_items: limit,
    return_team_members_if_empty: returnTeamMembersIfEmpty,
  });
  logger.debug('[suggestions] returning results from API');
  // Missing fields become empty text or 0, but a missing photo leaves its key out altogether.
  return people_suggestions.map(({ account_id, display_name, email, photo_url, score }) => ({
    accountId: account_id ?? '',
    displayName: display_name ?? '',
    email: email ?? '',
    ...(photo_url && { profilePhotoUrl: photo_url }),
    score: score ?? 0,
  }));
}

/**
 * Has no catch, so a failure reaches every caller that shares the request.
 */
async function fetchTypeaheadSuggestions(): Promise<PeopleTypeaheadSuggestion[]> {
  const answer = await cloud.callApiV2('nzqGetTypeaheadSuggestions', {
    suggestion_type: { '.tag': 'suggestion_type_people' },
    max_suggestions: 150,
  });
  const suggestions = answer.people_suggestions?.suggestions ?? [];
  logger.debug(
    suggestions.length
      ? '[suggestions] returning results from get_typeahead_suggestions API'
      : '[suggestions] no suggestions from get_typeahead_suggestions',
  );
  return suggestions.map(({ account_id, score, prediction_id, reason }) => ({
    accountId: account_id ?? '',
    score: score ?? 0,
    predictionId: prediction_id ?? '',
    reason: reason ?? '',
  }));
}

async function performPeopleSearch(query: string): Promise<SharingTargetPerson[]> {
  logger.debug('[search] searching for people');
  const { entries = [] } = await cloud.callApiV2('sharingTargetsSearch', { limit: 5, query });
  return entries
    .flatMap((entry) => {
      // An empty list makes `flatMap` skip the entry, so groups and users without a name disappear
      // here.
      if (entry['.tag'] !== 'user' || !entry.name) return [];
      const { name, email, photo_url, sort_key } = entry;
      return [
        {
          displayName: name,
          ...(email && { email }),
          ...(photo_url && { profilePhotoUrl: photo_url }),
          ...(sort_key && { sortKey: sort_key }),
        },
      ];
    })
    .sort(byLikelihood);
}

/** Keys in descending order, then those without one in the order in which they came. */
function byLikelihood({ sortKey: a }: SharingTargetPerson, { sortKey: b }: SharingTargetPerson) {
  // With one key missing the difference is 1 or -1 and puts that person last. With both missing it
  // is 0, and the stable sort keeps the cloud's order.
  if (!a || !b) return Number(!a) - Number(!b);
  // Keys compare as text, not as numbers: "2" comes before "1", and "9" before "10".
  return a < b ? 1 : a > b ? -1 : 0;
}
