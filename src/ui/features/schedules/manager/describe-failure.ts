import { apiErrorTag, isApiResponseError, loggedErrorTag } from '#api/api-response-error.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';

/** What the cloud has to say to the user; undefined when the dialog's own text says more. */
export function failureMessage(failure: unknown): string | undefined {
  if (!isApiResponseError(failure)) return undefined;
  if (apiErrorTag(failure.error) === 'max_schedules_reached') {
    return t('schedule_max_schedules_reached_error');
  }
  return failure.error.user_message?.text;
}

/** For the log: names nothing of the user's. */
export function failureType(failure: unknown): string {
  if (isApiResponseError(failure)) {
    return loggedErrorTag(failure.error) ?? `status_${failure.status}`;
  }
  return ensureErrorObject(failure).name;
}
