import { isApiResponseError } from '#api/api-response-error.ts';

/** Somebody has deleted the agent or taken it back, perhaps while it was open here. */
export function isRefused(error: unknown): boolean {
  return isApiResponseError(error) && [403, 404, 409].includes(error.status);
}
