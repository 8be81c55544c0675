/*
 * Stores the stacks that the cloud proposes beside those that the user dismissed, and shows the
 * first without the second. Refreshes, dismissals and sign-outs change the store through one
 * queue, and then the visible list is worked out from it anew. Listeners get that list joined with
 * a loading flag. Requests to the cloud run outside the queue, so a slow answer doesn't hold up a
 * dismissal.
 */
import { deepEqual } from 'fast-equals';
import { BehaviorSubject, combineLatest, ReplaySubject } from 'rxjs';
import type { SuggestedStack } from '#api/records/stack.ts';
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { StackSuggestionsService } from './contract.ts';

const log = tagged('stack-suggestions');

interface StoredSuggestions {
  suggestions: SuggestedStack[];
  dismissedSuggestions: SuggestedStack[];
}

const none: StoredSuggestions = { suggestions: [], dismissedSuggestions: [] };

export function startStackSuggestionsService(
  records: KvNamespace,
  api: Pick<ApiClient, 'callApiV2'>,
): Readonly<StackSuggestionsService> {
  const stored = new StorageWithDefaults(records, none);
  /** Reads with the write that follows from them. */
  const changes = new SerialQueue();
  /** Counts sign-outs: an answer for the last user comes too late. */
  let signOuts = 0;
  const isLoading$ = new BehaviorSubject(false);
  // Has no value until the first announcement, so listeners hear nothing before the store was
  // read. Later ones get the latest list at once.
  const visible$ = new ReplaySubject<SuggestedStack[]>(1);

  const announce = async () => {
    const { suggestions, dismissedSuggestions } = await stored.pick(
      'suggestions',
      'dismissedSuggestions',
    );
    // With Atlas dismissed under id 1, an Atlas under id 3 is left out too. Dismissed stacks stay
    // in the stored suggestions and are only filtered here.
    visible$.next(suggestions.filter((one) => !dismissedSuggestions.some(isLike(one))));
  };
  // Without the empty list in its place, a failed read would leave listeners waiting until some
  // later change.
  announce().catch((error: unknown) => {
    log.errorRemoteNoPii('The stored stack suggestions could not be read', error);
    visible$.next([]);
  });
  registerLogoutCallback('stack-suggestions', () => {
    // Raised at once and not in the queue: a refresh whose write is already waiting there must see
    // it.
    signOuts += 1;
    return changes.add(async () => {
      await stored.clear();
      await announce();
    });
  });

  return provide(
    'stack-suggestions',
    {
      autoStackSuggestions: () => combineLatest({ isLoading: isLoading$, autoStacks: visible$ }),
      async refreshStackSuggestions() {
        isLoading$.next(true);
        const signOutsBefore = signOuts;
        try {
          const dismissed = await stored.get('dismissedSuggestions');
          const { suggestions = [] } = await api.callApiV2('stacksGetAutoStackSuggestions', {
            dismissed_prediction_ids: dismissed.flatMap(({ prediction_id }) => prediction_id ?? []),
          });
          // The checks belong inside the queue, since a sign-out may come while this waits for its
          // turn.
          await changes.add(async () => {
            // The cloud has nothing new: what it proposed before still holds.
            if (suggestions.length === 0 || signOuts !== signOutsBefore) return;
            // The same list again needs no write, and listeners aren't told twice.
            if (deepEqual(suggestions, await stored.get('suggestions'))) return;
            await stored.set('suggestions', suggestions);
            await announce();
          });
        } catch (error) {
          // The failure ends here: callers see the refresh resolve, and the former list stays.
          log.errorRemoteNoPii('Failed to refresh stack suggestions', error);
        } finally {
          isLoading$.next(false);
        }
      },
      dismissStackSuggestion: (suggestion) =>
        changes.add(async () => {
          const id = suggestion.prediction_id;
          const dismissed = await stored.get('dismissedSuggestions');
          // Without an id nothing is kept, so such a suggestion stays visible. The same id is kept
          // once, also when two windows dismiss it.
          if (!id || dismissed.some(({ prediction_id }) => prediction_id === id)) return;
          await stored.set('dismissedSuggestions', [...dismissed, suggestion]);
          await announce();
        }),
      // Goes straight to the cloud and stores nothing. Items without an address are left out, and
      // a failure reaches the caller, unlike that of a refresh.
      getContentSuggestions: (
        stackName,
        items,
        scoreThreshold = 0.01,
        maxCandidates = 20,
        maxSuggestions = 50,
      ) =>
        api.callApiV2('stacksGetContentSuggestions', {
          stack_name: stackName,
          urls: items.flatMap(({ url }) => url || []),
          score_threshold: scoreThreshold,
          max_candidates: maxCandidates,
          max_suggestions: maxSuggestions,
        }),
    },
    { dependencies: ['hvk-api'] },
  );
}

/** The cloud proposes the same stack again under another id. */
function isLike(one: SuggestedStack): (other: SuggestedStack) => boolean {
  return (other) =>
    other.prediction_id === one.prediction_id || other.stack_data?.name === one.stack_data?.name;
}
