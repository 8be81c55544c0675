import { getp } from '#mesh/services.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { chatForwardSince } from '#ui/features/chips/entry.ts';
import { hasSeenIntroduction } from './introduction-seen.ts';

/** Who has signed in before there were two windows is told of them, once. Fails without the cloud. */
export async function isIntroductionDue(account: Account): Promise<boolean> {
  const firstLogin = await getp('onboarding').getFirstLoginTime();
  const isLongStanding = firstLogin !== undefined && firstLogin < chatForwardSince;
  return isLongStanding && !isEmployeeAccount(account) && !(await hasSeenIntroduction());
}
