import { isRecord } from '#mesh/is-record.ts';

/**
 * Whether a request surely didn't reach the cloud, or was turned away unread, so that it can be sent
 * again without counting anything twice. What ran out of time or broke off may have been counted.
 */
export function surelyDidNotArrive(failure: unknown): boolean {
  if (!isRecord(failure)) return false;
  const { status, code, name, cause } = failure;
  if (typeof status === 'number') return turnedAway.has(status);
  return (
    (typeof code === 'string' && unreachable.has(code)) ||
    (typeof name === 'string' && unanswered.has(name)) ||
    surelyDidNotArrive(cause)
  );
}

/** Nobody signed in, incomplete, too many requests, closed: all of that passes. */
const turnedAway: ReadonlySet<number> = new Set([401, 403, 408, 429, 503]);

/** No connection was made. */
const unreachable: ReadonlySet<string> = new Set([
  'EAI_AGAIN',
  'ECONNREFUSED',
  'EHOSTUNREACH',
  'ENETDOWN',
  'ENETUNREACH',
  'ENOTFOUND',
  'UND_ERR_CONNECT_TIMEOUT',
]);

/** The process that talks to the cloud wasn't there. */
const unanswered: ReadonlySet<string> = new Set([
  'NoConnectionResponseError',
  'ServiceNotFoundError',
]);
