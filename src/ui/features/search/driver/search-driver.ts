/*
 * Keeps the search of a window going outside of React and holds its state for views to subscribe
 * to. A call to handleSearch is throttled; #search then resets the state, waits for the connected
 * apps and opens a stream, whose batches go through searchReducer. The state changes in #dispatch
 * alone, which swaps it, reports the first result, plans when more rows appear and then tells the
 * listeners. Each search takes a number, so that one overtaken while it waits for the apps opens
 * no stream.
 */
import { getDefaultStore } from 'jotai';
import type { Subscription } from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { get, getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { SearchOptions } from '#services/search/contract.ts';
import { countedFromNow } from '#typeahead/search-filters/filter-options.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import { submissionTime } from '#ui/features/omnibox/entry.ts';
import { accountAtom } from '#ui/page/sign-in/sign-in.ts';
import type { PageResult } from './page-result.ts';
import { endClearedAttempt, noteFirstSearch, reportFirstResults } from './search-reports.ts';
import {
  initialSearchState,
  isHeldBack,
  ResultDisplayState,
  type SearchAction,
  type SearchPageState,
  searchReducer,
} from './search-state.ts';

export interface SearchCallOptions extends SearchOptions {
  /** When the user has sent the query off, by `submissionTime`. */
  querySubmissionTimestamp?: number | undefined;
  /** What was found for this query already. */
  prefetchedResults?: readonly PageResult[] | undefined;
  /** What the flag of the ranking experiment says. */
  slottedMergeWeightsConfig?: FeatureValue;
  /** What developers have set for the cloud's search; empty for everybody else. */
  magicFlags?: string;
}

interface StreamedSearch {
  start: number;
  connections: readonly ConnectionRecord[];
  magicFlags: string;
  options: SearchOptions;
}

/** Milliseconds between two searches. */
const searchIntervalMs = 500;
/** Once this share of the connected apps has answered, a new user needn't wait for the rest. */
const sufficientShare = 0.6;

/** Whether the user's account belongs to a team. */
function accountTags(): { qib: string } {
  const account = getDefaultStore().get(accountAtom);
  return { qib: account ? String(Boolean(account.team)) : 'unknown' };
}

const log = tagged('useSearch');
const metrics = createMetrics('search-ui');

/** The one full search of a window. It goes on while the user looks at other pages. */
export class SearchDriver {
  #state = initialSearchState;
  /**
   * Replaced whole and never written into, so an object that `times` has given out stays as it
   * was.
   */
  #times = { searchStart: -1, querySubmission: -1, searchComplete: -1 };
  readonly #listeners = new Set<() => void>();
  #stream: Subscription | undefined;
  /** Counts the searches: only the newest may open a stream. */
  #searchNumber = 0;
  /**
   * Both flags start as true because there is nothing to report before the first search; each
   * search sets them to false.
   */
  #isFirstResultReported = true;
  #isDrawingReported = true;
  #revealTimer: ReturnType<typeof setTimeout> | undefined;
  #revealReason = '';
  #nextSearch: (() => void) | undefined;
  #pause: ReturnType<typeof setTimeout> | undefined;

  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  };

  /**
   * The same object comes back until an action changes the state, which useSyncExternalStore
   * relies on to tell whether to render.
   */
  readonly getState = (): SearchPageState => this.#state;

  /** Moments as `submissionTime` tells them; -1 until there was one. */
  get times(): Readonly<{ searchStart: number; querySubmission: number; searchComplete: number }> {
    return this.#times;
  }

  /** At most one search each 500 ms; of those that come too early, the last one waits. */
  readonly handleSearch = (
    query: string,
    filters: readonly SearchFilter[] = [],
    options: SearchCallOptions = {},
  ): void => {
    const search = () => void this.#search(stripOperatorTokens(query).trim(), filters, options);
    // Within the pause a call only replaces the one that waits. Calls at 0, 100 and 300 ms run the
    // first at 0 and the third at 500; the second never runs, and a call at 700 waits until 1000.
    if (this.#pause) {
      this.#nextSearch = search;
      if (query.trim() || filters.length > 0) this.#dispatch({ type: 'EXPECT_SEARCH' });
      return;
    }
    search();
    this.#waitForNextSearch();
  };

  readonly injectPrefetchedResults = (results: readonly PageResult[]): void => {
    if (results.length > 0) this.#dispatch({ type: 'INJECT_PREFETCHED_RESULTS', results });
  };

  readonly resetQuery = (): void => this.#dispatch({ type: 'RESET_QUERY' });

  readonly resetBrowserHistoryConnectors = (): void =>
    this.#dispatch({ type: 'RESET_BROWSER_HISTORY_CONNECTORS' });

  readonly updatePostFilters = (postFilters: readonly SearchFilter[]): void =>
    this.#dispatch({ type: 'UPDATE_POST_FILTERS', postFilters });

  /** To be called by the view once the first results are on the screen. */
  readonly logTTFR = (): void => {
    const { resultsToDisplay, query } = this.#state;
    const { querySubmission } = this.#times;
    if (this.#isDrawingReported || resultsToDisplay.length === 0 || querySubmission <= 0) return;
    this.#isDrawingReported = true;
    const timeToCompletionMs = submissionTime() - querySubmission;
    metrics.recordStatRemote('ttfr-e2e', timeToCompletionMs, this.#firstResultTags());
    log.debugLocal('Reporting TTFR E2E:', timeToCompletionMs);
    const fromServer = resultsToDisplay.find((result) => result.searchResultSource === 'server');
    reportFirstResults({
      queryString: query,
      searchRequestId: fromServer?.searchRequestId,
      timeToCompletionMs,
    });
  };

  /**
   * Raising the number keeps a search that still waits for its connections from opening a stream.
   * With the pause gone, the next handleSearch runs at once. The state stays as it is, and
   * listeners are not told.
   */
  stop(): void {
    this.#searchNumber += 1;
    this.#stream?.unsubscribe();
    clearTimeout(this.#revealTimer);
    clearTimeout(this.#pause);
    this.#pause = undefined;
    this.#nextSearch = undefined;
  }

  #waitForNextSearch(): void {
    this.#pause = setTimeout(() => {
      const search = this.#nextSearch;
      this.#nextSearch = undefined;
      this.#pause = undefined;
      // With nothing waiting the pause ends here, and the next call runs at once; otherwise the
      // search that runs now begins another pause.
      if (!search) return;
      search();
      this.#waitForNextSearch();
    }, searchIntervalMs);
  }

  async #search(
    query: string,
    filters: readonly SearchFilter[],
    call: SearchCallOptions,
  ): Promise<void> {
    const {
      querySubmissionTimestamp,
      prefetchedResults,
      slottedMergeWeightsConfig,
      magicFlags = '',
      ...options
    } = call;
    const hasImage = Boolean(options.queryImageId) || options.queryImageEmbedding != null;
    // An image alone is enough to search with. An empty call returns before anything is reset, so
    // shown results and a running stream stay.
    if (!query && filters.length === 0 && !hasImage) {
      endClearedAttempt();
      return;
    }
    log.debugLocal('Starting search...');
    noteFirstSearch();
    const start = submissionTime();
    this.#times = {
      ...this.#times,
      searchStart: start,
      querySubmission: querySubmissionTimestamp ?? start,
    };
    // Closed before START_SEARCH empties the state: a late batch of the old stream would otherwise
    // be merged into the new search.
    this.#stream?.unsubscribe();
    this.#isFirstResultReported = false;
    this.#isDrawingReported = false;
    this.#searchNumber += 1;
    const number = this.#searchNumber;
    this.#dispatch({
      type: 'START_SEARCH',
      query,
      // The page may have been open since yesterday, and its address may come from somebody else.
      filters: filters.map(countedFromNow),
      multimediaSearchMode: options.multimediaSearchMode,
      slottedMergeWeightsConfig,
      prefetchedResults,
    });
    const connections = await this.#getConnections();
    // If search 5 begins while search 4 waits for its connections, 4 finds the counter at 5 and
    // gives up. Without this check both streams would feed one state.
    if (number === this.#searchNumber) this.#follow({ start, connections, magicFlags, options });
  }

  /** None when they can't be had: the cloud and this machine are still searched. */
  async #getConnections(): Promise<readonly ConnectionRecord[]> {
    const start = performance.now();
    try {
      // The await matters: without it a rejection would pass by the catch, and the time would be
      // recorded before the answer is there.
      return await getp('vesk-connectors').getConnections();
    } catch (error) {
      log.errorRemoteNoPii('Error fetching connections', error);
      return [];
    } finally {
      metrics.recordStatRemote('get-connectors', performance.now() - start);
    }
  }

  #follow({ start, connections, magicFlags, options }: StreamedSearch): void {
    // Taken from the state because START_SEARCH has moved the post filters out of the list: 'ocr'
    // and 'verified' act on shown rows and are not sent along.
    const { query, filters } = this.#state;
    const flags = magicFlags && ` #answers_experimental_flags=${magicFlags}`;
    const requested = submissionTime();
    let status = 'success';
    this.#stream = get('search')
      .performSearch(`${query}${flags}`, connections, filters, {
        isLocalFilesEnabled: true,
        ...options,
        messagesVerticalEnabled: true,
        multimediaVerticalEnabled: true,
      })
      .subscribe({
        next: (batch) => {
          this.#times = { ...this.#times, searchComplete: submissionTime() };
          log.debugLocal('Search results batch received of length', batch.results.length);
          // An empty batch must not reach the reducer. As the first one it would hold nothing from
          // the server, and the search would be ranked and held back as if only slower sources had
          // answered.
          if (batch.results.length === 0) return;
          this.#dispatch({ type: 'RECEIVE_RESULTS', batch });
          metrics.recordStatRemote('source-loaded', submissionTime() - requested, accountTags());
        },
        error: (error: unknown) => {
          status = 'error';
          this.#dispatch({ type: 'SET_ERROR', error: ensureErrorObject(error) });
          log.infoLocal('Error fetching search results');
          log.errorRemoteNoPii('Search error', error);
        },
        // The first two times differ by the wait for the connections: if that took 40 ms and the
        // stream ends 900 ms after the start, 'all-sources-loaded' gets 860 and 'search-complete'
        // 900.
        complete: () => {
          metrics.recordStatRemote(
            'all-sources-loaded',
            submissionTime() - requested,
            accountTags(),
          );
          metrics.recordStatRemote('search-complete', submissionTime() - start, accountTags());
          this.#dispatch({ type: 'FINISH_SEARCH' });
          log.debugLocal('Search complete');
        },
      });
    // Runs once when the stream completes, fails or is unsubscribed, and immediately if it has
    // ended already. The status is read only then, after the error handler may have changed it.
    this.#stream.add(() => metrics.recordCountRemote('status', 1, { ...accountTags(), status }));
  }

  #dispatch(action: SearchAction): void {
    log.debugLocal('Handling reducer action', action.type);
    const next = searchReducer(this.#state, action);
    if (next === this.#state) return;
    this.#state = next;
    this.#reportFirstResult();
    this.#planReveal();
    for (const listener of this.#listeners) listener();
  }

  #firstResultTags() {
    return { ...accountTags(), nux: String(this.#state.isNuxRanking) };
  }

  #reportFirstResult(): void {
    const { activeSearch, error, resultsToDisplay } = this.#state;
    if (this.#isFirstResultReported || !activeSearch || error) return;
    if (resultsToDisplay.length === 0) return;
    this.#isFirstResultReported = true;
    const duration = submissionTime() - this.#times.searchStart;
    metrics.recordStatRemote('ttfr', duration, this.#firstResultTags());
    log.debugLocal('Reporting TTFR API:', duration);
  }

  /** The second batch comes some time after the first, or after a new user has waited enough. */
  #planReveal(): void {
    const state = this.#state;
    const isHeld = isHeldBack(state);
    // A direct dispatch would run inside the present one, before its listeners are told. The
    // microtask looks at the state again because an action in between may have shown the rows.
    if (isHeld && state.activeSearch && hasEnoughAnswers(state)) {
      // After the state that led here has reached everybody.
      queueMicrotask(
        () => isHeldBack(this.#state) && this.#dispatch({ type: 'SHOW_SECOND_BATCH' }),
      );
    }
    const isFirst = state.resultDisplayState === ResultDisplayState.firstBatch;
    const delay = isHeld
      ? searchConfig.nuxSecondBatchResultDelayMs
      : searchConfig.secondBatchResultDelayMs;
    const reason = isHeld || isFirst ? `${this.#searchNumber} ${delay}` : '';
    // An unchanged reason keeps the running timer, so further batches don't postpone the reveal. A
    // new number or another delay sets a new timer, and an empty reason only stops the old one.
    if (reason === this.#revealReason) return;
    clearTimeout(this.#revealTimer);
    this.#revealReason = reason;
    if (!reason) return;
    this.#revealTimer = setTimeout(() => this.#dispatch({ type: 'SHOW_SECOND_BATCH' }), delay);
  }
}

function hasEnoughAnswers({
  upstreamConnectorCount,
  resolvedUpstreamConnectorCount,
}: SearchPageState): boolean {
  // With no connected apps there is nobody to wait for, and 0 / 0 would be NaN, which never
  // reaches the share. 3 of 5 apps give 0.6 and suffice; 2 of 4 give 0.5 and don't.
  const share =
    upstreamConnectorCount === 0 ? 1 : resolvedUpstreamConnectorCount / upstreamConnectorCount;
  return share >= sufficientShare;
}
