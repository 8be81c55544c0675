/*
 * Decides at the start of a page where the metrics configuration comes from. The returned function
 * reads the cache first and asks the cloud only if the cache is absent or no longer complete. The
 * namespaces found in the cache go along with that request. A failing cloud never rejects the
 * start: the configuration is then undefined, and only unexpected failures are reported.
 */
import { readConfiguration } from './configuration-cache.ts';
import { type ExceptionReporter, exceptionTag } from './exception-reporter.ts';
import type { ClientFactory } from './metrics-client.ts';
import type { PageStorage } from './page-storage.ts';
import type { PlatformDetector } from './platform-detector.ts';
import { createRecordRequest, type RecordResponse } from './record-request.ts';
import type { FilterState } from './stored-configuration.ts';

export interface StartupResult {
  /**
   * These come from the cache even when the configuration comes from the cloud; without a cache
   * the list is empty.
   */
  knownNamespaces: string[];
  /** Absent when neither the cache nor the cloud had one. */
  config: RecordResponse | undefined;
  state: FilterState;
}

export type Initializer = (
  cache: PageStorage | undefined,
  originId: string,
) => Promise<StartupResult>;

/** Takes the configuration from the cache while all of it is fresh, otherwise from the cloud. */
export function makeDefaultInitialization(
  clientFactory: ClientFactory,
  platformDetector: PlatformDetector,
  exceptionReporter: ExceptionReporter,
): Initializer {
  const askCloud = async (knownNamespaces: string[], originId: string) => {
    try {
      const client = await clientFactory();
      const { result } = await client.clientMetricsRecord(
        createRecordRequest({
          scopes: [],
          known_namespaces: knownNamespaces,
          trigger: { '.tag': 'trigger_heartbeat' },
          os: platformDetector.detectOS(),
          origin_identifier: originId,
        }),
      );
      // Also undefined, and without a report, when the answer held no usable result.
      return result;
    } catch (err) {
      if (!isExpected(err)) {
        exceptionReporter.reportException({ err, tags: [exceptionTag], severity: 'operational' });
      }
      return undefined;
    }
  };

  return async (cache, originId) => {
    const cached = cache && readConfiguration(cache, exceptionReporter);
    const knownNamespaces = cached?.namespaces ?? [];
    // One configuration per known namespace means that none is missing. With two names and one
    // configuration, 1 is not 2 and the cloud is asked. Without a cache, undefined never equals 0.
    if (cached?.config.reporting_configs?.length === knownNamespaces.length) {
      return { knownNamespaces, config: cached.config, state: cached.state };
    }
    const config = await askCloud(knownNamespaces, originId);
    // An integer from 0 to 2 ** 32 - 1. It is drawn anew along with an empty list of coins, so
    // nothing of a cached state survives a renewal.
    const filterID = Math.floor(Math.random() * 2 ** 32);
    return { knownNamespaces, config, state: { filterID, namespaceCoinState: [] } };
  };
}

function isExpected(failure: unknown): boolean {
  // Anything can be thrown, so values that are not errors are searched as text. The search
  // respects case.
  const message = failure instanceof Error ? failure.message : String(failure);
  return expectedFailures.some((text) => message.includes(text));
}

/** Texts in the messages of failures that nobody can do anything about. */
const expectedFailures = [
  'Fetch network failure',
  'invalid_csrf_token',
  'invalid_logged_out_cookie',
  'request canceled',
  'user_not_logged_in',
  'AdGuard',
  'Adguard',
  'AdBlocker',
  'Detected and blocked',
  'too_many_requests',
];
