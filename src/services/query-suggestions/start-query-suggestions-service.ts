/*
 * Offers questions that the user may want to ask, from the cache if enough are kept and otherwise
 * from the cloud. A request goes through `answer`, which weighs the cache and the circuit breaker,
 * to `fetchAnswer`, which asks the cloud, records how it went and may keep the batch. Apart from
 * that, an hourly job fills the global scope while somebody is signed in. Signing out stops the
 * job and empties the cache, the breaker and the time of the last sync.
 */
import { catchError, from, lastValueFrom, type Observable, of } from 'rxjs';
import { getLanguageCode } from '#i18n/i18n.ts';
import { get, provide } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { QuerySuggestionsBatch, QuerySuggestionsError } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { whileSignedIn } from '#services/vesk-auth/while-signed-in.ts';
import { CircuitBreaker } from './circuit-breaker.ts';
import type {
  CachedSuggestionsOptions,
  QuerySuggestionsOptions,
  SuggestionsAnswer,
} from './contract.ts';
import { deriveCacheKey, globalScope, type Origin, SuggestionCache } from './suggestion-cache.ts';

const log = tagged('query-suggestions');
const metrics = createMetrics('query-suggestions');

const hourMs = 60 * 60_000;
const limits = {
  ttlMs: 24 * hourMs,
  maxSuggestionsPerCache: 100,
  refreshPercentage: 0.25,
  minRefreshAgeMs: hourMs,
};
/** Suggestions that make a list to choose from. */
const usefulSuggestions = 3;
const syncIntervalMs = hourMs;
/** Jobs run a little early at times. */
const syncMarginMs = 1000;
const jobName = 'query-suggestions-sync';
const lastSyncKey = 'lastSyncMs';

type Batch = QuerySuggestionsBatch | QuerySuggestionsError;

export function startQuerySuggestionsService(store: KvNamespace) {
  const cache = new SuggestionCache(store, limits);
  const breaker = new CircuitBreaker();
  /** The cloud thinks long: whoever asks the same meanwhile gets the same answer. */
  const running = new Map<string, Promise<SuggestionsAnswer>>();

  const fetchAnswer = async (
    scope: string,
    options: CachedSuggestionsOptions,
  ): Promise<SuggestionsAnswer> => {
    const { shouldBypassCircuitBreaker, shouldHydrateCache } = options;
    // A request that bypasses the breaker doesn't count either way: it neither opens it nor closes
    // it again.
    const record = (hasSucceeded: boolean) => {
      if (!shouldBypassCircuitBreaker) breaker.record(scope, hasSucceeded);
    };
    // Taken before the cloud is asked, since the language may change until the answer is there.
    const language = getLanguageCode();
    try {
      const { querySuggestions, ...batch } = await lastBatch(askCloud(options));
      const error = 'error' in batch ? batch.error : undefined;
      // Without an error, a batch that is empty or has only static suggestions is a failure too;
      // three of them in a row open the breaker for this scope.
      record(!error && querySuggestions.some(({ isStaticSuggestion }) => !isStaticSuggestion));
      // Not awaited: the answer doesn't wait for the store, and a failure to write is only logged.
      if (shouldHydrateCache) keep(scope, querySuggestions, { language });
      return { suggestions: querySuggestions, ...(error && { error }) };
    } catch (error) {
      log.errorRemoteNoPii('Error in rate-limited fetch', error);
      record(false);
      const { message } = ensureErrorObject(error);
      // Falls back on what is kept, even if that was too little to answer with before.
      return {
        suggestions: await cache.get(scope),
        error: message || 'Error in rate-limited fetch',
      };
    }
  };

  const keep = (scope: string, suggestions: SuggestionsAnswer['suggestions'], origin?: Origin) => {
    cache
      .set(scope, suggestions, origin)
      .catch((error: unknown) => log.errorRemoteNoPii('Error keeping suggestions', error));
  };

  const answer = async (options: CachedSuggestionsOptions): Promise<SuggestionsAnswer> => {
    log.debug('Gathering query-suggestions');
    const scope = deriveCacheKey(options);
    const cached = await cache.get(scope);
    // A threshold of 0 counts as not given and becomes 3.
    const enough = options.cacheCapacityUsefulnessThreshold || usefulSuggestions;
    if (cached.length >= enough) return { suggestions: cached };
    // Whoever asks now gets the few kept ones, perhaps none, and no error.
    if (breaker.isOpen(scope) && !options.shouldBypassCircuitBreaker) {
      log.info('Circuit breaker active');
      return { suggestions: cached };
    }
    log.debug('Insufficient cached results, fetching new suggestions');
    const { maxSuggestions, shouldHydrateCache } = options;
    // Requests share an answer only if they agree in all of this. One that wants more suggestions,
    // or wants them kept, must not get the answer of one that doesn't.
    const key = JSON.stringify([scope, maxSuggestions, shouldHydrateCache, getLanguageCode()]);
    // Nothing is awaited between this look and `running.set`, so two callers can't both start a
    // request. The entry goes when the request ends, also by failing, and the next caller asks
    // afresh.
    const present =
      running.get(key) ?? fetchAnswer(scope, options).finally(() => running.delete(key));
    running.set(key, present);
    return present;
  };

  /** Keeps ready what suits the user whatever they look at. */
  const sync = async () => {
    const lastSyncMs = await store.get(lastSyncKey);
    // Done before looking at the time, so expired suggestions go even when no sync is due.
    const removed = await cache.removeExpired();
    if (removed > 0) log.debug(`Removed ${removed} expired query-suggestions`);
    // The time is in the store and so outlasts a restart, after which the job is registered anew.
    // Without a stored time the sync runs.
    if (typeof lastSyncMs === 'number' && !isSyncDue(lastSyncMs)) return;
    const language = getLanguageCode();
    try {
      // Has no default, unlike `lastBatch`: a stream that ends without a batch rejects and counts
      // as a failed sync.
      const batch = await lastValueFrom(askCloud({ source: 'vesk' }));
      if ('error' in batch) throw new Error(batch.error);
      const { querySuggestions, timestamp } = batch;
      metrics.recordStatRemote('query-suggestions-sync/count', querySuggestions.length);
      metrics.recordCountRemote('query-suggestions-sync/status', 1, { status: 'success' });
      // `Date.parse` gives NaN for a text that it can't read, and then the present time is taken.
      const time = Date.parse(timestamp) || Date.now();
      await cache.set(globalScope, querySuggestions, { time, language });
      // Comes last, so that a failed sync leaves the old time and the next run tries again. It is
      // this machine's clock, with which `isSyncDue` compares.
      await store.set(lastSyncKey, Date.now());
    } catch (error) {
      log.errorRemoteNoPii('query-suggestions-sync failed', error);
      metrics.recordCountRemote('query-suggestions-sync/status', 1, { status: 'error' });
      throw error;
    }
  };

  const startSync = () => registerPeriodicJob(jobName, syncIntervalMs, true, sync);
  const cancelSync = () => unregisterPeriodicJob(jobName);
  // The main window, which might see to it, may never be opened.
  whileSignedIn({ start: startSync, stop: cancelSync });

  registerLogoutCallback('query-suggestions', async () => {
    log.debug('Handling logout in query suggestions service');
    // Only until somebody signs in again, which may be in this run.
    cancelSync();
    await cache.clear();
    // Else somebody who signs in ten minutes after a sync would get none: 600,000 ms is less than
    // the 3,599,000 that make one due.
    await store.delete(lastSyncKey);
    breaker.reset();
    log.debug('Done handling logout in query suggestions service');
  });

  return provide(
    'query-suggestions',
    {
      // An error of the stream becomes a last batch with an `error`, so subscribers see the stream
      // complete.
      genQuerySuggestions: (options = {}) =>
        askCloud(options).pipe(
          catchError((error: unknown) => {
            log.errorRemoteNoPii('Failed to fetch query suggestions', error);
            const { message } = ensureErrorObject(error);
            return of<Batch>({
              querySuggestions: [],
              timestamp: String(Date.now()),
              error: message || 'Failed to fetch query suggestions after retries',
            });
          }),
        ),
      getCachedQuerySuggestionsOrFetch: (options = {}) => from(answer(options)),
      setQuerySuggestionsToCacheScope(options, suggestions) {
        keep(deriveCacheKey(options), [...suggestions]);
      },
      invalidateCacheScope(options) {
        cache
          .clear(deriveCacheKey(options))
          .catch((error: unknown) => log.errorRemoteNoPii('Error clearing suggestions', error));
      },
      startSyncQuerySuggestions: startSync,
      cancelSyncQuerySuggestions: cancelSync,
      markQuerySuggestionAsUsed: (text) => cache.markAsUsed(text),
    },
    { dependencies: ['hvk-api'] },
  );
}

/**
 * Due from 3,599,000 ms on: a job that comes 400 ms early still syncs, instead of leaving it to
 * the run an hour later.
 */
function isSyncDue(lastSyncMs: number): boolean {
  const elapsedMs = Date.now() - lastSyncMs;
  // The clock was set back. Without this no sync would run until it had passed the stored time
  // again.
  if (elapsedMs < 0) {
    log.warnRemoteNoPii('Last sync timestamp is in the future, syncing query suggestions');
    return true;
  }
  if (elapsedMs >= syncIntervalMs - syncMarginMs) return true;
  log.debug(`Skipping query-suggestions sync, last sync was only ${elapsedMs}ms ago`);
  return false;
}

/**
 * The arguments go by position, in another order than the fields of the options. Several are
 * optional strings, so the compiler wouldn't notice if two were swapped.
 */
function askCloud(options: QuerySuggestionsOptions): Observable<Batch> {
  return get('hvk-api').grpc.genQuerySuggestions(
    options.userQuery,
    options.documentIds,
    options.experimentSetting,
    options.source,
    options.clientContext,
    options.debug,
    options.stackId,
    options.maxSuggestions,
    options.retriever,
    options.kqzSearchScope,
    options.documentInfos,
  );
}

/** The last batch: each has more than the one before. */
function lastBatch(batches$: Observable<Batch>): Promise<Batch> {
  // Stands in when the stream ends without a batch, where `lastValueFrom` would otherwise reject.
  // `fetchAnswer` records it as a failure because it has no suggestions.
  const defaultValue = { querySuggestions: [], timestamp: new Date().toISOString() };
  return lastValueFrom(batches$, { defaultValue });
}
