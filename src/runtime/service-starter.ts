/*
 * Runs the function that starts a service and turns its outcome into metrics, a report and a
 * result for the caller. A failure is first made into an Error, then classified for the metrics
 * and reported by its level; only after that is a fatal one thrown again. The classification reads
 * names, messages and codes, and goes from the most specific kind to the most general, since one
 * error can fit several.
 */
import { isRecord } from '#mesh/is-record.ts';
import { runtime, type ServiceName } from '#mesh/services.ts';
import { failureText } from './errors/failure-texts.ts';
import {
  ensureErrorObject,
  reportFatalError,
  reportLogOnlyError,
  reportNonFatalError,
} from './errors/report.ts';
import { createMetrics } from './metrics/metrics.ts';

/** How bad it is if a service doesn't start: without a "fatal" one the application can't work. */
export type ServiceFailureLevel = 'fatal' | 'nonFatal' | 'logOnly';

const metrics = createMetrics('service_startup');

/**
 * Starts a service: runs the function that builds and provides it, measures it, and reports a
 * failure as the level demands. Only a fatal failure goes on to the caller.
 */
export function startService<Value>(
  service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  level: 'fatal',
): Promise<Value>;
/**
 * For levels that aren't known to be 'fatal' when compiling: callers must then reckon with
 * undefined, which stands for a failure that was reported.
 */
export function startService<Value>(
  service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  level: ServiceFailureLevel,
): Promise<Value | undefined>;
export async function startService<Value>(
  service: ServiceName,
  start: () => Value | PromiseLike<Value>,
  level: ServiceFailureLevel,
): Promise<Value | undefined> {
  const startTime = performance.now();
  // Comes before `start` runs, so it also happens for a service that then fails.
  runtime.registerServiceStarted(service);
  const tags = { service_name: service, failure_level: levelTags[level] };
  try {
    // The `await` must stay inside the `try`: without it a rejection would pass by the `catch`,
    // and the duration would be taken before the start is over.
    const value = await start();
    metrics.recordCountRemote('startup_success', 1, tags);
    return value;
  } catch (thrown) {
    // Classification only reads Errors: the bare string 'request timed out' would be 'unknown',
    // but wrapped it is 'network_or_timeout'.
    const error = ensureErrorObject(thrown);
    const startup_failure_kind = classifyStartupFailure(error);
    metrics.recordCountRemote('startup_failure', 1, { ...tags, startup_failure_kind });
    reportStartupFailure(error, service, level, tags);
    // Passes on what was thrown, not the wrapper, so callers can still recognize it.
    if (level === 'fatal') throw thrown;
    return undefined;
  } finally {
    // Taken on success and on failure. After a failure it includes the time that reporting took.
    const duration = performance.now() - startTime;
    metrics.recordStatRemote('startup_duration_ms', duration, { service_name: service });
  }
}

/**
 * The spelling that the metrics use for the levels. As a constant it can't be read before this
 * line has run, so `startService` must not be called while this module is still loading.
 */
const levelTags = { fatal: 'fatal', nonFatal: 'non_fatal', logOnly: 'log_only' };

function reportStartupFailure(
  error: Error,
  serviceName: ServiceName,
  level: ServiceFailureLevel,
  tags: { service_name: string; failure_level: string },
): void {
  switch (level) {
    case 'fatal': {
      const message = failureText('failed_to_start_critical_service', { serviceName });
      reportFatalError(error, message, tags);
      return;
    }
    case 'nonFatal':
      reportNonFatalError(error, failureText('failed_to_start_service', { serviceName }), tags);
      return;
    case 'logOnly':
      // A fixed English text, unlike the other two levels, whose texts come from `failureText`.
      reportLogOnlyError(error, `Failed to start service ${serviceName}`, tags);
      return;
    default:
      // `satisfies never` makes compiling fail when a level is added without a case here.
      throw new Error('Unreachable code', { cause: level satisfies never });
  }
}

export type StartupFailureKind =
  'dynamic_import_load_failure' | 'network_or_timeout' | 'abort' | 'unknown';

/** What kept a service from starting, as far as the error tells. */
export function classifyStartupFailure(error: unknown): StartupFailureKind {
  if (!(error instanceof Error)) return 'unknown';
  // Must come before the network check: a TypeError with 'Failed to fetch dynamically imported
  // module: x.js' also fits the pattern for 'Failed to fetch'.
  if (isLoadFailure(error)) return 'dynamic_import_load_failure';
  if (isNetworkFailure(error)) return 'network_or_timeout';
  // Reached only when the message and codes name no network trouble, so an abort caused by a
  // timeout doesn't end up here.
  return error.name === 'AbortError' ? 'abort' : 'unknown';
}

/** A part of the application's own code could not be loaded. */
function isLoadFailure(error: Error): boolean {
  const { name, message } = error;
  // A SyntaxError counts only with exactly this message, that of a script which ends too soon.
  // 'Unexpected token' stays 'unknown'.
  const isChunkFailure =
    name === 'ChunkLoadError' ||
    (name === 'SyntaxError' && message === 'Unexpected EOF') ||
    /loading chunk .+ failed/i.test(message);
  // Browsers word this failure differently, hence several messages. They count only in a
  // TypeError.
  const isImportFailure =
    error instanceof TypeError &&
    (message === 'Importing a module script failed.' ||
      message.includes('Failed to fetch dynamically imported module') ||
      message.includes('error loading dynamically imported module'));
  return isChunkFailure || isImportFailure;
}

/**
 * The fetch messages count only in a TypeError: a plain Error with 'Failed to fetch' is 'unknown'.
 * The words for a timeout count in any Error, in capitals or not. Codes are looked for in the
 * error and its direct cause, no deeper.
 */
function isNetworkFailure(error: Error): boolean {
  const { name, message, cause } = error;
  return (
    (error instanceof TypeError &&
      /Failed to fetch|fetch failed|NetworkError|Load failed/.test(message)) ||
    name === 'TimeoutError' ||
    /timeout|timed out/i.test(message) ||
    [error, cause].some(hasNetworkCode)
  );
}

/**
 * Holds `unknown` so that a code of whatever type can be looked up without a check. Other codes,
 * such as 'EACCES', don't make it a network failure.
 */
const networkCodes = new Set<unknown>([
  'ETIMEDOUT',
  'ENOTFOUND',
  'ECONNRESET',
  'ECONNABORTED',
  'ECONNREFUSED',
  'EAI_AGAIN',
]);

function hasNetworkCode(error: unknown): boolean {
  return isRecord(error) && networkCodes.has(error.code);
}
