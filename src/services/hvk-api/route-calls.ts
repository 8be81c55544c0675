/*
 * Sends calls to routes of the cloud with the credentials that the caller chose. `callRoute`
 * fetches the parameters, builds one client and lets `CloudHealth` watch over the attempts, which
 * `retryWithBackoff` repeats after timeouts. Each attempt is measured, except for the route that
 * delivers the measurements. Refusals go to the sign-in before the caller sees them, so that a
 * token can be renewed or the user signed out in time.
 */
import { apiErrorTag, isApiResponseError, loggedErrorTag } from '#api/api-response-error.ts';
import { RouteClient } from '#api/route-client.ts';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import type { HavlundInitializationParameters } from '#services/vesk-auth/contract.ts';
import { handleRefusal } from './auth-refusal.ts';
import { cloudFetch } from './cloud-fetch.ts';
import { CloudHealth } from './cloud-health.ts';
import type { CallAuth, ExtraInit, RouteAnswer } from './contract.ts';
import { routeAttempts, routeTimeoutMs } from './route-limits.ts';

export interface CallOptions {
  auth?: CallAuth | undefined;
  extraInit?: ExtraInit | undefined;
  /** Ends the request. */
  signal: AbortSignal;
}

const log = tagged('hvk-api');
const metrics = createMetrics('hvk-api');
/**
 * Shared by all calls in this process, whatever their route.
 */
const health = new CloudHealth();

/** Routes that aren't measured: the report of that would itself be measured, and so on for ever. */
const unmeasuredRoutes: ReadonlySet<string> = new Set(['clientMetricsRecord']);

/** Calls a route of the cloud, again when it took too long and the route allows that. */
export async function callRoute<Name extends RouteName>(
  routeName: Name,
  argument: RouteArgument<Name>,
  { auth, extraInit, signal }: CallOptions,
): Promise<RouteAnswer<RouteResult<Name>>> {
  // Fetched once for all attempts. `handleFailure` gets the same object, so the sign-in learns
  // which token was refused, not which one is current by then.
  const parameters = await getInitializationParameters(auth);
  // Order matters: `extraInit` replaces the parameters of the sign-in, while `signal` and `fetch`
  // come last and stand in any case.
  const client = new RouteClient({
    ...parameters,
    ...extraInit,
    signal,
    fetch: cloudFetch(routeTimeoutMs(routeName)),
  });
  // Only defined here; `health.watch` is handed it and runs it.
  const send = () =>
    retryWithBackoff(
      async (attempt, numAttempts) => {
        // Taken anew for each attempt, so the latency leaves out earlier attempts and the pauses
        // between them.
        const startedAt = performance.now();
        const end = (status: Outcome) =>
          recordAttempt(routeName, status, performance.now() - startedAt);
        try {
          const response = await client.callRoute(routeName, argument);
          end('success');
          return response;
        } catch (failure) {
          // Nobody waits for it any longer.
          if (signal.aborted) throw failure;
          if (isTimeout(failure)) {
            end('timeout');
            logTimeout(routeName, failure, attempt, numAttempts, performance.now() - startedAt);
          } else {
            end('error');
            // Awaited, so that the sign-in is done with the refusal before the caller can react,
            // for instance by calling again.
            await handleFailure(routeName, failure, parameters);
          }
          throw failure;
        }
      },
      { numAttempts: routeAttempts(routeName), backoff: new Backoff(500, 5000), logError, signal },
    );
  const { result, headers } = await health.watch(routeName, signal, send);
  // `Headers` gives its names in lower case, as the contract promises, but can't be
  // structured-cloned; a plain record can.
  return { result, headers: Object.fromEntries(headers) };
}

/** Asked for with each call, since the user, the token and the headers may have changed. */
function getInitializationParameters(
  auth: CallAuth = 'user',
): Promise<HavlundInitializationParameters> {
  const signIn = getp('vesk-auth');
  switch (auth) {
    case 'user':
      return signIn.getHavlundInitializationParameters();
    case 'app':
      return signIn.getHavlundAppAuthInitializationParameters();
    // Reached with "none" only, since a missing `auth` has become "user" by then.
    default:
      return signIn.getHavlundNoneAuthInitializationParameters();
  }
}

type Outcome = 'success' | 'error' | 'timeout';

function recordAttempt(routeName: string, status: Outcome, elapsedMs: number): void {
  if (unmeasuredRoutes.has(routeName)) return;
  metrics.recordCountRemote(`status/${routeName}`, 1, { status });
  metrics.recordStatRemote(`latency/${routeName}`, elapsedMs, { status });
}

async function handleFailure(
  routeName: string,
  failure: unknown,
  parameters: HavlundInitializationParameters,
): Promise<void> {
  const message = `Error calling Havlund API - ${routeName}`;
  if (!isApiResponseError(failure)) {
    log.warnRemoteNoPii(message, failure);
    return;
  }
  const { status, error } = failure;
  // Tokens expire every few hours: nothing to warn of.
  if (status !== 401) {
    const tag = loggedErrorTag(error);
    log.warnRemoteNoPii(`${message}, error Code - ${status}, error - ${tag}`);
  }
  // Called for every status, 401 included: the check above only keeps the log quiet.
  await handleRefusal(status, apiErrorTag(error), parameters);
}

function logTimeout(
  apiName: string,
  failure: unknown,
  attemptNum: number,
  numAttempts: number,
  elapsedMs: number,
): void {
  // `JSON.stringify` would make "{}" of an `Error`, whose message and stack aren't enumerable, so
  // both are picked out.
  const { message, stack } = ensureErrorObject(failure);
  log.warnRemoteNoPii(
    `Timeout calling Havlund API: attempt ${attemptNum} of ${numAttempts} (${Math.round(elapsedMs)}ms)`,
    { apiName, error: JSON.stringify({ message, stack }), attemptNum, numAttempts },
  );
}

/** Only what took too long is worth another try. */
function logError(failure: unknown, attempt: number, numAttempts: number, delayMs: number): void {
  // Throwing from here ends the retries: a refusal fails after its first attempt, even on a route
  // that allows several.
  if (!isTimeout(failure)) throw failure;
  // With three attempts, a timeout of the first or second logs the pause, and one of the third
  // logs that it gives up.
  if (attempt < numAttempts) {
    log.infoRemoteNoPii(
      `Attempt ${attempt} of ${numAttempts}: Backing off for ${delayMs}ms before retry`,
    );
  } else {
    log.warnRemoteNoPii(`Exhausted ${numAttempts} retries, giving up with error ${failure}`);
  }
}

/** Errors of this kind lose their name on the way between processes. */
function isTimeout(failure: unknown): boolean {
  // `String` puts the name first, as in "TimeoutError: …". An abort that has lost its name would
  // match as well, which is why `callRoute` checks `signal.aborted` before it asks here.
  return /^(TimeoutError|DOMException)/.test(String(failure));
}
