/*
 * Fetches the recommended documents into the cache and hands the stored list to a listener. A run
 * first checks whether it is due, whether there is a network and whether there is a token, and
 * then asks the cloud. How long it waits between fetches depends on two counters in memory and on
 * the time and the empty flag in the cache's metadata. An empty answer leaves known documents
 * alone; when none are known, recently updated search results take their place. Network and token
 * problems are skipped quietly, while other errors lengthen the wait and are thrown on.
 */
import { networkInterfaces } from 'node:os';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult, TypeaheadRecommendation } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { classifyStartupFailure } from '#runtime/service-starter.ts';
import type { RecommendedDocument } from '#typeahead/model.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import { createSyncLog, isSyncDue, syncMetrics } from './sync-log.ts';

/** How often it looks whether it is time. */
export const documentSyncTickMs = 30_000;
const usualIntervalMs = 10 * 60_000;
/** Milliseconds to wait after one failure, after two and so on. */
const backoffMs = [30_000, 60_000, 5 * 60_000, 10 * 60_000] as const;
const intervalAfterEmptyMs = 30_000;
/** So many empty answers in a row mean that there really is nothing. */
const patienceWithEmpty = 10;
const fallbackDays = 90;

const log = createSyncLog('omnibox-recommendations');

/** Documents that the user is likely to want: what is found without asking the cloud. */
export class DocumentSync {
  readonly #cache: TypeaheadCacheStore;
  readonly #onChange: (documents: readonly RecommendedDocument[]) => void;
  /** Failures in a row. */
  #failures = 0;
  /**
   * Empty answers in a row. The count lives in memory, while the flag that the last answer was
   * empty is saved with the cache.
   */
  #emptyAnswers = 0;

  /** @param onChange Gets the new list. */
  constructor(
    cache: TypeaheadCacheStore,
    onChange: (documents: readonly RecommendedDocument[]) => void,
  ) {
    this.#cache = cache;
    this.#onChange = onChange;
  }

  /**
   * Ends both streaks but leaves the saved time alone, so the next unforced run still has to wait
   * for its interval.
   */
  reset(): void {
    this.#failures = 0;
    this.#emptyAnswers = 0;
  }

  async run(isForced = false): Promise<void> {
    const last = this.#cache.metadata.lastOmniboxRecommendationsSyncMs;
    // Forcing passes over the interval alone; the checks for network and token below still apply.
    if (!isForced && !isSyncDue(last, 'omnibox-recommendations', this.#intervalMs())) return;
    if (isOffline()) {
      log.skip('offline', 'device is offline');
      return;
    }
    try {
      if (!(await getp('vesk-auth').getAccessToken())) {
        log.skip('skipped_no_token', 'no access token available');
        return;
      }
      await this.#fetch();
    } catch (thrown) {
      const error = ensureErrorObject(thrown);
      // A skipped run changes neither the failure count nor the saved time, so the next tick may
      // try again at once instead of backing off.
      const status = reasonToSkip(error);
      if (status) {
        log.skip(status, status);
        return;
      }
      this.#failures++;
      // The wait after a failure is measured from this time, so failures have to save it too. An
      // error while saving is swallowed, so that the original one is logged and thrown.
      await this.#saveTime(false).catch(() => {});
      log.fail(error);
      throw error;
    }
  }

  #intervalMs(): number {
    // One failure reads index 0 and waits 30 seconds, the fourth waits 10 minutes. From the fifth
    // on the index is past the end, and the last step goes on.
    if (this.#failures > 0) return backoffMs[this.#failures - 1] ?? backoffMs[3];
    const wasEmpty = this.#cache.metadata.lastOmniboxRecommendationsResponseWasEmpty;
    // After the first to ninth empty answer the next fetch is due in 30 seconds; the tenth makes
    // it 10 minutes.
    const mayFillSoon = wasEmpty && this.#emptyAnswers < patienceWithEmpty;
    return mayFillSoon ? intervalAfterEmptyMs : usualIntervalMs;
  }

  async #fetch(): Promise<void> {
    const cap = await getCachedOrFetchFeatureValue('vesk_2025_10_15_omnibox_max_recommendations');
    // A cap of 0 is passed on as a number. Without a usable cap the call gets no argument at all.
    const isCapped = typeof cap === 'number' && cap >= 0;
    const answer: readonly TypeaheadRecommendation[] = await getp(
      'hvk-api',
    ).fetchOmniboxRecommendations(...(isCapped ? [cap] : []));
    // The streak ends as soon as the cloud has answered. If storing the answer fails afterwards,
    // that counts as a first failure again.
    this.#failures = 0;
    const isEmpty = answer.length === 0;
    this.#emptyAnswers = isEmpty ? this.#emptyAnswers + 1 : 0;
    let documents: readonly RecommendedDocument[] = answer;
    if (isEmpty) {
      log.info('Empty recommendations from API');
      syncMetrics.recordStatRemote('sync/empty-recommendations', 1);
      // Known documents outlive an empty answer: the time and the flag are saved, but the list
      // isn't replaced and the listener isn't called.
      const known = this.#cache.all('omnibox-recommendations').length;
      if (known > 0) {
        log.count(0);
        log.succeed();
        await this.#saveTime(true);
        log.finish(known);
        return;
      }
      documents = await fetchFallback();
    }
    log.count(documents.length);
    log.succeed();
    await this.#cache.replace('omnibox-recommendations', documents);
    // Read back from the cache, so that the listener gets the list as the store holds it.
    this.#onChange(this.#cache.all('omnibox-recommendations'));
    // The flag tells of the recommendations, not of the fallback. Even when the fallback has found
    // documents, the cloud is asked again after 30 seconds.
    await this.#saveTime(isEmpty);
    log.finish(documents.length);
  }

  #saveTime(wasEmpty: boolean): Promise<void> {
    return this.#cache.saveMetadata({
      lastOmniboxRecommendationsSyncMs: Date.now(),
      lastOmniboxRecommendationsResponseWasEmpty: wasEmpty,
    });
  }
}

/** Why a run has failed without a fault: the next one may succeed. */
function reasonToSkip(error: Error): string | undefined {
  // The token can still be found missing during the fetch, after the check in `run` has passed.
  // The error is known by its message, so the wording matters here.
  if (error.message.includes('Missing access token')) return 'skipped_no_token';
  return classifyStartupFailure(error) === 'network_or_timeout' ? 'network_error' : undefined;
}

/** A cloud on this machine needs no network. */
function isOffline(): boolean {
  const isHere = /^https?:\/\/(127\.|localhost|\[::1\])/.test(buildSettings.cloudOrigin);
  const interfaces = Object.values(networkInterfaces()).flat();
  // Having nothing but internal addresses, such as loopback, counts as offline, and so does an
  // empty list, for which `every` is true.
  return !isHere && interfaces.every((one) => !one || one.internal);
}

/** What changed lately: new users have nothing else to begin with. */
async function fetchFallback(): Promise<RecommendedDocument[]> {
  const filter: SearchFilter = {
    id: 'omnibox-fallback-last-updated',
    type: 'lastUpdated',
    parameters: {
      title: 'Recent results',
      start: new Date(Date.now() - fallbackDays * 24 * 60 * 60_000),
    },
  };
  try {
    // All documents of one fetch share this id.
    const pipelineUuid = crypto.randomUUID();
    const { results } = await getp('hvk-api').fetchSearchResults('', [filter], true);
    const documents = results.map((result) => toSearchCacheRecord(result, pipelineUuid));
    syncMetrics.recordStatRemote('sync/fallback-recommendations-count', documents.length);
    return documents;
  } catch (error) {
    log.error('Error fetching fallback omnibox recommendations', error);
    syncMetrics.recordCountRemote('sync/fallback-status', 1, { status: 'error' });
    // A failed fallback looks like one that found nothing: the run goes on, stores an empty list
    // and doesn't count as a failure.
    return [];
  }
}

/** A search result in the form of a recommendation. */
function toSearchCacheRecord(
  result: SearchResult,
  remotePipelineUuid: string,
): RecommendedDocument {
  // The default turns a missing `logicalType` into null, while a null `providerUpdateAtMs` becomes
  // undefined below. The fields for clicks and browser views start as null, and the id of the
  // search request serves as `predictionId`.
  const { uuid, title, url, logicalType = null, providerUpdateAtMs, searchRequestId } = result;
  return {
    resultSource: 'search-cache',
    uuid,
    title,
    url: url ?? '',
    logicalType,
    providerUpdateAtMs: providerUpdateAtMs ?? undefined,
    highlights: result.highlights,
    recordType: result.recordType,
    connectorInfo: result.connectorInfo,
    fileTypeInfo: result.fileTypeInfo,
    brandedSiteInfo: result.brandedSiteInfo,
    parent: result.parent,
    sender: result.sender,
    creator: result.creator,
    lastModifier: result.lastModifier,
    filteredModifier: result.filteredModifier,
    summarizable: result.summarizable,
    virtualPath: result.virtualPath,
    previewUrl: result.previewUrl,
    mimeType: result.mimeType,
    status: result.status,
    priority: result.priority,
    category: result.category,
    assignedTo: result.assignedTo,
    tags: result.tags,
    referenceId: result.referenceId,
    channel: result.channel,
    id3p: result.id3p,
    lastClickedMs: null,
    clicks: null,
    lastBrowserViewMs: null,
    browserViewsHistory: null,
    remotePipelineUuid,
    predictionId: searchRequestId,
    liveSearchAtMs: Date.now(),
  };
}
