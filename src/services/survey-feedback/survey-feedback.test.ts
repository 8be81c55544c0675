/*
 * Runs the feedback service against a test process that provides a made-up API and account
 * service. The tests subscribe to the streams meant for the survey client, call the public methods
 * and compare what arrives. The account, its ids and the survey user are module variables that the
 * first test changes midway to play a switch of user.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { get, getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account, AccountIds } from '#services/vesk-auth/contract.ts';
import { startSurveyFeedbackService } from './start-survey-feedback-service.ts';

/**
 * A BehaviorSubject hands its current value to a late subscriber, so the service learns of account
 * 'a' whenever it begins to listen.
 */
const ids = new BehaviorSubject<AccountIds | undefined>({ account_id: 'a' });
let account: Account | undefined;
let surveyUser = 'survey-a';
/**
 * The values 0 and false must survive flattening, while the entry without a value must vanish.
 */
const attributes = [
  { name: 'count', value: { value: { '.tag': 'int_value', int_value: 0 } } },
  { name: 'empty' },
  { name: 'paid', value: { value: { '.tag': 'bool_value', bool_value: false } } },
];
const answers: Record<string, () => unknown> = {
  // Read at call time, so a later change of surveyUser shows in the next answer.
  userSurveyGetUserAttributes: () => ({ user_survey_id: surveyUser }),
  jvqeGetSurveyAttributeList: () => ({ survey_attribute_list: { attributes } }),
};
const others = startTestProcess();
others.provide('hvk-api', { callApiV2: (async (route: string) => answers[route]?.()) as never });
others.provide('vesk-auth', {
  listenForAccountIds: () => ids,
  getCurrentAccount: async () => account,
});
await startService('feedback', () => startSurveyFeedbackService('desktop'), 'nonFatal');
const feedback = getp('feedback');

test('attributes tell who the user is now, and another account is another participant', async () => {
  // Subscribed before the job starts, because the subject doesn't replay earlier updates.
  const updates: unknown[] = [];
  const following = get('feedback')
    ._listenForSurveyAttributes()
    .subscribe((update) => updates.push(update));
  const known = { count: 0, paid: false };

  await feedback.startReportSurveyAttributesJob();
  await vi.waitFor(
    () => expect(updates).toEqual([{ isInternal: false, publicUserId: 'survey-a', ...known }]),
    10_000,
  );
  await feedback.cancelReportSurveyAttributesJob();

  account = { account_id: 'b', email: 'x@havlund.example' };
  surveyUser = 'survey-b';
  ids.next({ account_id: 'b' });
  // The news of the account may arrive after the first report.
  await vi.waitFor(
    async () => {
      // Started anew in each attempt: a report made before the new id arrived still carries
      // 'survey-a', and another one is needed.
      await feedback.startReportSurveyAttributesJob();
      // Earlier attempts may have left updates of their own, so only the last one is compared.
      expect(updates.at(-1)).toEqual({ isInternal: true, publicUserId: 'survey-b', ...known });
    },
    { timeout: 20_000 },
  );
  await feedback.cancelReportSurveyAttributesJob();
  following.unsubscribe();
});

test('an event may also count as a step of the user’s way', async () => {
  const events: unknown[] = [];
  const following = get('feedback')
    ._listenForSurveyPublishEvent()
    .subscribe((event) => events.push(event));
  await feedback.publishEvent('search', { n: 1 }, true);
  // One call gives two events, the plain one first. The second repeats its properties and adds the
  // event's name as the action.
  expect(events).toEqual([
    { event: 'search', properties: { n: 1, veskSurface: 'desktop' } },
    {
      event: 'vesk_core_user_journey_action',
      properties: { n: 1, veskSurface: 'desktop', action: 'search' },
    },
  ]);
  following.unsubscribe();
});
