import { type ExceptionReporter, exceptionTag } from './exception-reporter.ts';
import type { PageStorage } from './page-storage.ts';
import type { RecordResponse } from './record-request.ts';
import { type FilterState, metricsCache } from './stored-configuration.ts';
import { marshalProto, unmarshalProto } from './stored-message.ts';
import { fromStoredResponse, toStoredResponse } from './stored-response.ts';

export type { FilterState };

const _PERSISTENTCACHE_KEY = 'zeph-sink-cache';

export interface CachedConfiguration {
  /** All that the cache names, also those whose configuration is too old by now. */
  namespaces: string[];
  /** The cached answer, without the namespaces whose configuration is too old. */
  config: RecordResponse;
  state: FilterState;
}

/** The configuration that the pages of this origin got last, unless it is damaged. */
export function readConfiguration(
  cache: PageStorage,
  reporter: ExceptionReporter,
): CachedConfiguration | undefined {
  const tags = [exceptionTag, `${exceptionTag}/local-storage`];
  const data = (() => {
    try {
      const text = cache.getItem(_PERSISTENTCACHE_KEY);
      return text === null ? undefined : unmarshalProto(metricsCache, text);
    } catch (err) {
      reporter.reportException({ err, tags, severity: 'non-critical' });
      return undefined;
    }
  })();
  if (!data) return undefined;
  const { config, state, timeStored } = data;
  if (!config || !state || !timeStored) {
    reporter.reportStack('Sink cache was missing data', { tags });
    return undefined;
  }
  const cacheDataAge = Date.now() / 1000 - Number(timeStored.seconds);
  if (cacheDataAge < 0) {
    const message = 'Sink cache was stored in the future instead of the past';
    reporter.reportStack(message, { tags, exc_extra: { cacheDataAge } });
    return undefined;
  }
  const reportingConfigs = config.reportingConfigs.filter(
    ({ maxTimeUntilRefreshSeconds }) => cacheDataAge < maxTimeUntilRefreshSeconds,
  );
  return {
    namespaces: config.reportingConfigs.map(({ metricNamespace }) => metricNamespace),
    config: fromStoredResponse({ ...config, reportingConfigs }),
    state,
  };
}

/** What can't be kept isn't: the next page then asks the cloud. */
export function writeConfiguration(
  cache: PageStorage,
  config: RecordResponse,
  state: FilterState,
): void {
  try {
    const data = {
      config: toStoredResponse(config),
      timeStored: { seconds: BigInt(Math.floor(Date.now() / 1000)), nanos: 0 },
      state,
    };
    cache.setItem(_PERSISTENTCACHE_KEY, marshalProto(metricsCache, data));
  } catch {
    // Full, or the cloud sent numbers that the format doesn't have.
  }
}
