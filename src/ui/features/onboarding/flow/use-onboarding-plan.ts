/*
 * Answers at once from what is kept here, then corrects that answer after mounting: an undecided
 * plan is fetched by beginning the onboarding, and a kept one becomes "none" if the onboarding has
 * ended elsewhere.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { Account } from '#services/vesk-auth/contract.ts';
import { beginOnboarding, hasEndedElsewhere } from '../progress/begin-onboarding.ts';
import type { OnboardingPlan } from '../progress/onboarding-plan.ts';
import { hasBegun, readPlan } from '../progress/progress-here.ts';

/** What the user goes through: undefined while that is found out, "none" when there is nothing. */
export function useOnboardingPlan(account: Account): OnboardingPlan | 'none' | undefined {
  const accountId = account.account_id;
  const [plan, setPlan] = useState<OnboardingPlan | 'none' | undefined>(
    () => readPlan(accountId) ?? (hasBegun(accountId) ? undefined : 'none'),
  );
  const begin = useEffectEvent(async () => {
    // A plan of "none" meets neither condition, so it stays as it is.
    if (plan === undefined) setPlan(await beginOnboarding(account));
    else if (plan !== 'none' && (await hasEndedElsewhere(accountId))) setPlan('none');
  });
  useEffect(() => void begin(), []);
  return plan;
}
