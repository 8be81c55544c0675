import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { introductionPath, onboardingPath } from '../paths.ts';
import { isFirstLogin } from './first-use.ts';
import { isUnfinished } from './onboarding-plan.ts';
import { hasBegun, hasEnded, keepBeginning, settle } from './progress-here.ts';
import { storeCompletion } from './store-stage.ts';

/**
 * Where a user begins who isn't settled on this machine. Undefined for the start page.
 *
 * They see nothing until this answers, so it only finds out whether they are new: what their
 * onboarding consists of is found while its page is there.
 */
export async function findFirstPage(account: Account): Promise<string | undefined> {
  if (getEnvironmentContext()?.surface !== 'desktop') return undefined;
  const accountId = account.account_id;
  if (hasBegun(accountId)) return onboardingPath;
  if (hasEnded(accountId)) {
    storeCompletion(accountId);
    return undefined;
  }
  const [stored, isNew] = await Promise.all([
    getp('onboarding').getQibOnboardingState(),
    isFirstLogin(),
  ]);
  if (isNew || isUnfinished(stored)) {
    // An answer that comes too late for this start counts for the next one.
    keepBeginning(accountId);
    return onboardingPath;
  }
  // The next start asks again for what nobody could tell.
  if (isNew === undefined) return undefined;
  const { isIntroductionDue } = await import('../introduction/is-introduction-due.ts');
  if (await isIntroductionDue(account)) return introductionPath;
  settle(accountId);
  return undefined;
}
