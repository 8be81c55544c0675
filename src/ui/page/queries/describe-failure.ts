import { isApiResponseError } from '#api/api-response-error.ts';
import { t } from '#i18n/i18n.ts';

/** Why the cloud hasn't done what the user wanted: it has a problem, or there is no way to it. */
export function describeFailure(error: unknown): string {
  return t(isApiResponseError(error) ? 'search_failed_subtitle' : 'network_error_message');
}
