/*
 * Passes survey events, attributes and the shown and closed signals between callers and the survey
 * client through four in-memory subjects. While its periodic job is registered, a report fetches
 * the survey user id and the attribute list, flattens the list and sends it through
 * updateAttributes. That id is shared state: reports reuse it, and a change of account clears it.
 * Subjects don't replay, so a subscriber misses whatever was sent before it subscribed.
 */
import { Subject } from 'rxjs';
import type { RouteResult } from '#api/route-table.ts';
import { get, getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { Surface } from '#runtime/environment-context.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { SurveyAttributes, SurveyEvent, SurveyFeedbackService } from './contract.ts';

const jobName = 'report-survey-attributes';

export function startSurveyFeedbackService(surface: Surface) {
  const presented = new Subject<void>();
  const closed = new Subject<void>();
  const events = new Subject<SurveyEvent>();
  const attributes = new Subject<SurveyAttributes>();
  const api = getp('hvk-api');
  const auth = getp('vesk-auth');
  let surveyUserId: string | undefined;

  const service: SurveyFeedbackService = {
    async updateAttributes(update) {
      // By the address alone: this is about who answers surveys, not about rights.
      const isInternal = isEmployeeAccount(await auth.getCurrentAccount(), 0) ?? false;
      // The update is spread last, so a caller that passes its own isInternal overrides the
      // computed one.
      attributes.next({ isInternal, ...update });
    },
    publishEvent(event, own, alsoAsJourney) {
      // The surface is written after the caller's properties, so a veskSurface among them is
      // replaced.
      const properties = { ...own, veskSurface: surface };
      events.next({ event, properties });
      if (!alsoAsJourney) return;
      const journey = { ...properties, action: event };
      events.next({ event: 'vesk_core_user_journey_action', properties: journey });
    },
    listenForSurveyPresented: () => presented,
    listenForSurveyClosed: () => closed,
    startReportSurveyAttributesJob() {
      registerPeriodicJob(jobName, buildSettings.surveyAttributesIntervalMs, true, report);
    },
    cancelReportSurveyAttributesJob: () => unregisterPeriodicJob(jobName),
    _listenForSurveyPublishEvent: () => events,
    _listenForSurveyAttributes: () => attributes,
    _publishSurveyPresented: () => presented.next(),
    _publishSurveyClosed: () => closed.next(),
  };

  async function report(): Promise<void> {
    // Asked for once and then reused, until a change of account sets it back to undefined.
    surveyUserId ??= (await api.callApiV2('userSurveyGetUserAttributes')).user_survey_id;
    const answer = await api.callApiV2('jvqeGetSurveyAttributeList', {});
    await service.updateAttributes({ publicUserId: surveyUserId ?? '', ...flatten(answer) });
  }

  // Undefined at first, so the first account id counts as a change.
  let accountId: string | undefined;
  followStream(() => get('vesk-auth').listenForAccountIds()).subscribe((ids) => {
    // The next user's answers must not count as the former one's.
    if (ids?.account_id !== accountId) surveyUserId = undefined;
    accountId = ids?.account_id;
  });
  return provide('feedback', service, { dependencies: ['vesk-auth', 'hvk-api'] });
}

function flatten(answer: RouteResult<'jvqeGetSurveyAttributeList'>): SurveyAttributes {
  const flat: SurveyAttributes = {};
  // A missing list gives no attributes, and an entry without a name is filed under the empty key.
  for (const { name = '', value } of answer.survey_attribute_list?.attributes ?? []) {
    const tagged = value?.value;
    // The tag is compared, not the value, so false, 0 and '' are kept. An entry without a value
    // matches no tag and is left out.
    if (tagged?.['.tag'] === 'bool_value') flat[name] = tagged.bool_value;
    if (tagged?.['.tag'] === 'string_value') flat[name] = tagged.string_value;
    if (tagged?.['.tag'] === 'int_value') flat[name] = tagged.int_value;
  }
  return flat;
}
