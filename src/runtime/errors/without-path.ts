import { isRecord } from '#mesh/is-record.ts';
import { ensureErrorObject } from './ensure-error-object.ts';

/**
 * What may be told of a failed file operation outside this machine: the system's own message names
 * the file and with it the user.
 */
export function withoutPath(thrown: unknown): Error {
  const error = ensureErrorObject(thrown);
  if (!isRecord(thrown) || typeof thrown.syscall !== 'string') return error;
  return new Error(`${thrown.code} in ${thrown.syscall}`);
}
