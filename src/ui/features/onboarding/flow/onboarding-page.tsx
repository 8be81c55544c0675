/*
 * Takes a signed-in user through the onboarding steps one at a time. The page mounts Flow once
 * there is an account id; useOnboardingFlow says which step is due, and the switch maps it to a
 * component. What must outlast a single step, such as the agreement, is held in Flow.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { Navigate, useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { AppsStep } from '../apps/apps-step.tsx';
import { SuiteStep } from '../apps/suite-step.tsx';
import { useReturnedSignIn } from '../apps/use-returned-sign-in.ts';
import * as styles from '../frame/step-frame.css.ts';
import { offeredBrowser } from '../progress/default-browser.ts';
import { noteFirstUse } from '../progress/first-use.ts';
import { settle } from '../progress/progress-here.ts';
import { storeCompletion } from '../progress/store-stage.ts';
import { BrowserProfilesStep } from '../steps/browser-profiles-step.tsx';
import { LocalFilesStep } from '../steps/local-files-step.tsx';
import { TeamStep } from '../steps/team-step.tsx';
import { WorkStep } from '../steps/work-step.tsx';
import { useOnboardingFlow } from './use-onboarding-flow.ts';

/** Leads a newcomer from their first sign-in to the start page. */
export function OnboardingPage() {
  const { t } = useTranslation();
  useWindowTitle(t('vesk'));
  useReturnedSignIn();
  // Until the account is there this is undefined and main stays empty. As the key of Flow it also
  // resets the flow when the account changes.
  const accountId = useAccount()?.account_id;
  return (
    <main className={styles.window}>
      {accountId && <Flow key={accountId} accountId={accountId} />}
    </main>
  );
}

function Flow({ accountId }: { accountId: string }) {
  const navigate = useNavigate();
  // settle is told of the account before the route changes; noteFirstUse isn't awaited, so a slow
  // answer doesn't delay the start page.
  const finish = () => {
    settle(accountId);
    storeCompletion();
    void noteFirstUse();
    navigate('/', { replace: true });
  };
  /** It enters once: who comes back to it can go on at once. */
  const [wasWorkShown, setWasWorkShown] = useState(false);
  // Lives here since TeamStep is unmounted by the next step; who comes back finds their agreement
  // as they left it.
  const [hasAgreed, setHasAgreed] = useState(false);
  // Some systems take seconds to tell: it is found while the first steps are answered.
  useQuery(offeredBrowser);
  const { step, place, onNext } = useOnboardingFlow(accountId, finish);
  // Without a step to show, the user goes to the start page. The check follows the hooks, which a
  // return above them would skip.
  if (!step) return <Navigate to="/" replace />;
  const props = { place, onNext };
  switch (step) {
    case 'profile-company-info':
      return <TeamStep {...props} hasAgreed={hasAgreed} onAgree={setHasAgreed} />;
    case 'app-suite':
      return <SuiteStep {...props} />;
    case 'app-standalone':
      return <AppsStep {...props} />;
    case 'Profiling':
      return <WorkStep {...props} wasShown={wasWorkShown} onShown={() => setWasWorkShown(true)} />;
    case 'BrowserProfiles':
      return <BrowserProfilesStep {...props} />;
    case 'LocalFiles':
      return <LocalFilesStep {...props} />;
  }
}
