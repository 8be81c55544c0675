/*
 * Takes product events from the whole application, completes them with what this page knows, and
 * hands them to a client or to the override from the configuration. An event first has its ids
 * checked, then gets its properties, then is sent, and what was sent lands in the local log.
 * Single, batched and pre-sign-in reports all pass through the same method, so these steps hold
 * for each of them.
 */
import { findInvalidIds, prepareEventProperties } from '#analytics/events/prepare-event.ts';
import type { QepClient } from '#analytics/events/qep-client.ts';
import { getp, provide } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { ProductLoggingService, QepEvent } from '#services/product-logging/contract.ts';
import { localEventLog } from './local-event-log.ts';
import type { QepConfig } from './qep-config.ts';

/** Milliseconds that an event waits to learn who is signed in. */
const accountTimeLimitMs = 2000;

const log = tagged('product-logging');

/** Starts this page's sender of product events. */
export function startProductLoggingService(config: QepConfig) {
  const { logging = true } = config;
  const getClient = createClientOnce(config);

  const service: ProductLoggingService = {
    async reportQepEvent(event, flush = false, preAuth = false) {
      const invalidUUIDFields = findInvalidIds(event);
      if (invalidUUIDFields.length > 0) {
        const name = `${event.class}.${event.action}.${event.object}`;
        log.warnRemoteNoPii(
          'invalid uuid fields found for qep event -- dropping!',
          invalidUUIDFields,
          name,
        );
        // The rejected event is still shown to developers, with the names of the bad fields under
        // `error`. The caller learns of the rejection by undefined.
        const properties = { ...event.properties, error: { invalidUUIDFields } };
        if (logging) localEventLog.add([{ ...event, properties }]);
        return undefined;
      }
      // The client is asked for only inside the fallback, so a page with an override never loads
      // it.
      const send =
        config.reportQepEventOverride ??
        (async (...args) => (await getClient()).reportQepEvent(...args));
      const properties = await completeProperties(event, config, preAuth);
      const sent = await send({ ...event, properties }, flush);
      // Logs what the sender gives back rather than what went in. When it gives nothing, nothing
      // is logged.
      if (logging && sent) localEventLog.add([sent]);
      return sent;
    },
    // Flushes at once and skips the question of who is signed in.
    reportPreAuthQepEvent: (event) => service.reportQepEvent(event, true, true),
    async batchReportQepEvents(events, flush = false) {
      for (const [index, event] of events.entries()) {
        // One at a time, so that the events keep their order. Only the last one may flush: three
        // events with `flush` set are sent with false, false, true.
        await service.reportQepEvent(event, flush && index === events.length - 1);
      }
    },
    batchLogLocalEvents: localEventLog.add,
    getLocalEvents: localEventLog.get,
    localEventsObservable: localEventLog.observe,
    clearLocalEventLog: localEventLog.clear,
    // Does nothing on pages whose configuration brings no way to copy.
    async copyToClipboard(text) {
      await config.copyToClipboard?.(text);
    },
  };
  return provide('product-logging', service, { dependencies: [] });
}

/** The client comes with the first event. */
function createClientOnce(config: QepConfig): () => Promise<QepClient> {
  return loadOnce(async () => {
    const { QepClient } = await import('#analytics/events/qep-client.ts');
    const metricsReporter = await config.loadMetricsReporter();
    const parameters = { ...config.qepClientConfig, metricsReporter };
    return new QepClient(parameters, config.reportValidationErrorsToCrashReporter);
  });
}

async function completeProperties(
  event: QepEvent,
  config: QepConfig,
  preAuth: boolean,
): Promise<Record<string, unknown>> {
  const { buildVersion, veskSurface, veskSurfaceBuild, veskBuildChannel, installId } = config;
  const hostExperience = config.getHostExperienceForLog?.();
  // Later entries replace earlier ones, so an event can override the build version or the start
  // time but not the last two. The start time is taken before the wait for the account, so a wait
  // of up to two seconds doesn't shift it.
  const properties = {
    buildVersion,
    veskSurfaceBuild,
    veskBuildChannel,
    installId,
    startTimeMs: Date.now(),
    ...(!preAuth && { isQibUserV2: await isBusinessUser() }),
    ...(hostExperience && { host_experience: hostExperience }),
    ...config.getExtensionPropertiesForLog?.(),
    ...event.properties,
    // Whatever an event says of these two: it is this page that sends it.
    veskSurface,
    veskExperience: getEnvironmentContext()?.veskExperience,
  };
  const { qepEnvironment = 'development', isDev } = config;
  return prepareEventProperties(properties, { environment: qepEnvironment, isDev });
}

/** Whether the account belongs to a team; undefined when nobody can tell. */
async function isBusinessUser(): Promise<boolean | undefined> {
  try {
    // False means an account without a team. Without an account, or when the lookup fails, the
    // answer is undefined, and the event goes out all the same.
    const account = await withTimeLimit(getp('vesk-auth').getCurrentAccount(), accountTimeLimitMs);
    return account && Boolean(account.team);
  } catch {
    return undefined;
  }
}
