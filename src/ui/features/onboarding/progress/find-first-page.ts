import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { KIND_OF_WORK_V1 } from '#ui/features/chat/entry.ts';
import { chatForwardSince } from '#ui/features/chips/entry.ts';
import { isTeamAdmin } from '#ui/page/sign-in/is-team-admin.ts';
import { hasSeenIntroduction } from '../introduction/introduction-seen.ts';
import { desktopOnboardingStartEvent, tell } from '../onboarding-events.ts';
import { introductionPath, onboardingPath } from '../paths.ts';
import { hasBrowserProfiles } from './default-browser.ts';
import { isFirstLogin, noteFirstUse } from './first-use.ts';
import { isUnfinished, makePlan, type StoredStage } from './onboarding-plan.ts';
import { keepPlan, readPlan, settle } from './progress-here.ts';
import { storeStage } from './store-stage.ts';

const log = tagged('desktop-onboarding');

/** Where a user begins who isn't settled on this machine. Undefined for the start page. */
export async function findFirstPage(account: Account): Promise<string | undefined> {
  if (getEnvironmentContext()?.surface !== 'desktop') return undefined;
  const accountId = account.account_id;
  if (readPlan(accountId)) return onboardingPath;
  const [stored, isNew] = await Promise.all([
    getp('onboarding').getQibOnboardingState(),
    isFirstLogin(),
  ]);
  if (isNew || isUnfinished(stored)) {
    await begin(account, stored);
    // Only now: whoever quits before comes back as a newcomer.
    if (isNew) await noteFirstUse();
    return onboardingPath;
  }
  // The next start asks again for what nobody could tell.
  if (isNew === undefined) return undefined;
  if (await isIntroductionDue(account)) return introductionPath;
  settle(accountId);
  return undefined;
}

/** Who has signed in before there were two windows is told of them, once. Fails without the cloud. */
async function isIntroductionDue(account: Account): Promise<boolean> {
  const firstLogin = await getp('onboarding').getFirstLoginTime();
  const isLongStanding = firstLogin !== undefined && firstLogin < chatForwardSince;
  return isLongStanding && !isEmployeeAccount(account) && !(await hasSeenIntroduction());
}

async function begin(account: Account, stored: StoredStage): Promise<void> {
  const [hasProfiles, hasToldWork] = await Promise.all([hasBrowserProfiles(), hasAnswered()]);
  const plan = makePlan({
    stored,
    isAdmin: isTeamAdmin(account),
    hasToldWork,
    hasBrowserProfiles: hasProfiles,
  });
  keepPlan(account.account_id, plan);
  storeStage(plan.current);
  tell(desktopOnboardingStartEvent());
}

async function hasAnswered(): Promise<boolean> {
  const { questionId, isTeamBased } = KIND_OF_WORK_V1;
  try {
    const questions = [{ survey_question_id: questionId }];
    const surveys = getp('onboarding-surveys');
    const given = await surveys.getOnboardingSurveyResponse(questionId, questions, isTeamBased);
    return (given ?? []).length > 0;
  } catch (error) {
    log.warnRemoteNoPii('The user may be asked again what they do', error);
    return false;
  }
}
