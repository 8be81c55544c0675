/*
 * Decides what a newcomer sees between signing in and the start page. DesktopOnboarding waits for
 * the account, Onboarding waits for the plan of that account, and Flow shows the step that
 * useDesktopOnboardingSteps names, handing it the place and onNext. Once the steps are through,
 * finish stores the completion and leaves for the start page.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { Navigate, useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { OnboardingAppStandaloneStep } from '../apps/onboarding-app-standalone-step.tsx';
import { OnboardingAppSuiteStep } from '../apps/onboarding-app-suite-step.tsx';
import { useReturnedSignIn } from '../apps/use-returned-sign-in.ts';
import * as styles from '../frame/onboarding-step-layout.css.ts';
import { offeredBrowser } from '../progress/default-browser.ts';
import { noteFirstUse } from '../progress/first-use.ts';
import type { OnboardingPlan } from '../progress/onboarding-plan.ts';
import { storeCompletion } from '../progress/store-stage.ts';
import { BrowserProfilesStep } from '../steps/browser-profiles-step.tsx';
import { LocalFilesStep } from '../steps/local-files-step.tsx';
import { OnboardingProfilingStepNuxSurge } from '../steps/onboarding-profiling-step-nux-surge.tsx';
import { WorkStep } from '../steps/work-step.tsx';
import { LoadingStep } from './loading-step.tsx';
import { useDesktopOnboardingSteps } from './use-desktop-onboarding-steps.ts';
import { useOnboardingPlan } from './use-onboarding-plan.ts';

/** Leads a newcomer from their first sign-in to the start page. */
export function DesktopOnboarding() {
  const { t } = useTranslation();
  useWindowTitle(t('vesk'));
  useReturnedSignIn();
  const account = useAccount();
  // The key gives another account a fresh tree; without it, a switch would carry the state of the
  // former one over, such as its agreement.
  return (
    <main className={styles.window}>
      {account ? <Onboarding key={account.account_id} account={account} /> : <LoadingStep />}
    </main>
  );
}

function Onboarding({ account }: { account: Account }) {
  // Three results: 'none' leaves for the start page, a plan starts the flow, and anything falsy
  // means that it isn't known yet.
  const plan = useOnboardingPlan(account);
  if (plan === 'none') return <Navigate to="/" replace />;
  return plan ? <Flow accountId={account.account_id} plan={plan} /> : <LoadingStep />;
}

function Flow({ accountId, plan }: { accountId: string; plan: OnboardingPlan }) {
  const navigate = useNavigate();
  // noteFirstUse isn't awaited, so it can't hold up the way to the start page. With replace, the
  // back button doesn't return to the finished steps.
  const finish = () => {
    storeCompletion(accountId);
    void noteFirstUse();
    navigate('/', { replace: true });
  };
  /** The answers enter one after the other only once: who comes back to them can go on at once. */
  const [wasWorkShown, setWasWorkShown] = useState(false);
  // Kept here and not in the step, which is unmounted when another takes its place; going back
  // would otherwise lose the agreement.
  const [hasAgreed, setHasAgreed] = useState(false);
  // Some systems take seconds to tell: it is found while the first steps are answered.
  useQuery(offeredBrowser);
  const { step, place, onNext } = useDesktopOnboardingSteps(accountId, plan, finish);
  // Stands below the hooks, as React needs the same ones in the same order on each render.
  if (!step) return <Navigate to="/" replace />;
  const props = { place, onNext };
  switch (step) {
    case 'profile-company-info':
      return (
        <OnboardingProfilingStepNuxSurge {...props} hasAgreed={hasAgreed} onAgree={setHasAgreed} />
      );
    case 'app-suite':
      return <OnboardingAppSuiteStep {...props} />;
    case 'app-standalone':
      return <OnboardingAppStandaloneStep {...props} />;
    case 'Profiling':
      return <WorkStep {...props} wasShown={wasWorkShown} onShown={() => setWasWorkShown(true)} />;
    case 'BrowserProfiles':
      return <BrowserProfilesStep {...props} />;
    case 'LocalFiles':
      return <LocalFilesStep {...props} />;
  }
}
