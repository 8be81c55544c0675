import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { KIND_OF_WORK_V1 } from '#ui/features/chat/entry.ts';
import { isTeamAdmin } from '#ui/page/sign-in/is-team-admin.ts';
import { desktopOnboardingStartEvent } from '../onboarding-events.ts';
import { hasBrowserProfiles } from './default-browser.ts';
import { noteFirstUse } from './first-use.ts';
import { isComplete, makePlan, type OnboardingPlan } from './onboarding-plan.ts';
import { keepPlan, settle } from './progress-here.ts';
import { storeStage } from './store-stage.ts';

const log = tagged('desktop-onboarding');

/** Milliseconds after which the user is rather asked something again than kept waiting. */
const longestWaitMs = 3000;

/**
 * Finds out what the user's onboarding consists of, and keeps that. "none" when they have been through it
 * elsewhere since it was due here. Never fails.
 */
export async function beginOnboarding(account: Account): Promise<OnboardingPlan | 'none'> {
  const [stored, hasProfiles, hasToldWork] = await Promise.all([
    readStored(),
    hasBrowserProfiles(),
    inTime(hasAnswered(), false),
  ]);
  if (isComplete(stored)) {
    settle(account.account_id);
    return 'none';
  }
  const plan = makePlan({
    stored,
    isAdmin: isTeamAdmin(account),
    hasToldWork,
    hasBrowserProfiles: hasProfiles,
  });
  keepPlan(account.account_id, plan);
  storeStage(plan.current);
  reportPlainQepEvent(desktopOnboardingStartEvent());
  // Only now: whoever quits before comes back as a newcomer.
  void noteFirstUse();
  return plan;
}

/** Whether the user has been through it on another machine after they had begun here. Never fails. */
export async function hasEndedElsewhere(accountId: string): Promise<boolean> {
  if (!isComplete(await readStored())) return false;
  settle(accountId);
  return true;
}

const readStored = () =>
  inTime(getp('onboarding').getQibOnboardingState(), { variant: '', stage: '' });

async function hasAnswered(): Promise<boolean> {
  const { questionId, isTeamBased } = KIND_OF_WORK_V1;
  const questions = [{ survey_question_id: questionId }];
  const surveys = getp('onboarding-surveys');
  const given = await surveys.getOnboardingSurveyResponse(questionId, questions, isTeamBased);
  return (given ?? []).length > 0;
}

async function inTime<Value>(answer: Promise<Value>, otherwise: Value): Promise<Value> {
  try {
    return await withTimeLimit(answer, longestWaitMs);
  } catch (error) {
    log.warnRemoteNoPii('The user may be asked again what they have told before', error);
    return otherwise;
  }
}
