import type { Query } from '@tanstack/react-query';
import { exhaustMap, merge, Observable, type Subscription } from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { sleep } from '#runtime/sleep.ts';
import { cloudFailed$, cloudIsBack$ } from './cloud-is-back.ts';
import { probeNetwork } from './probe-network.ts';
import { queryClient } from './query-client.ts';
import { isClientError } from './query-client-options.ts';

/** Milliseconds. What fails at once when it is loaded again waits twice as long as before, up to the last. */
const firstPauseMs = 1000;
const longestPauseMs = 16_000;
/** Milliseconds. A failure that comes later than this after the last attempt has another cause. */
const calmMs = 60_000;

/**
 * Whatever a page of this window couldn't load is loaded again as soon as the cloud answers, however short
 * it was away: the cloud is asked from the first failure on, and not before.
 */
export function loadAgainAfterFailures(): Subscription {
  let pauseMs = firstPauseMs;
  let lastAttempt = Number.NEGATIVE_INFINITY;
  const untilItAnswers = async () => {
    const isRepeated = performance.now() - lastAttempt < calmMs;
    pauseMs = isRepeated ? Math.min(pauseMs * 2, longestPauseMs) : firstPauseMs;
    await sleep(pauseMs);
    // A cloud that answers, but badly, may have got well for some pages. Only trying shows it.
    while ((await probeNetwork()) === 'network_error') {
      await sleep(buildSettings.networkRetryIntervalMs);
    }
    lastAttempt = performance.now();
    loadFailedAgain();
  };
  return somethingFailed$.pipe(exhaustMap(untilItAnswers)).subscribe();
}

/** Pages that show a failure needn't be asked to try again. */
function loadFailedAgain(): void {
  const predicate = ({ state }: Query) => state.status === 'error';
  void queryClient.refetchQueries({ type: 'active', predicate });
  cloudIsBack$.next();
}

const failedQueries$ = new Observable<void>((subscriber) =>
  queryClient.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'error') return;
    if (event.query.isActive() && !isClientError(event.action.error)) subscriber.next();
  }),
);

/** A page lacks something that the cloud should have sent. */
export const somethingFailed$ = merge(failedQueries$, cloudFailed$);
