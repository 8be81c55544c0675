/*
 * Chooses between waiting, the checklist and the tabs, and stores what later decisions need.
 * hasTabs acts as a latch: 'hidden', 'never', a long wait or a dismissal sets it, and only a
 * 'shown' decision behind the open introduction releases it. Showing the checklist stores that it
 * isn't dismissed and when it was first seen; both feed back into the decision.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useEffect, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { getOnboardingValue, setOnboardingValue } from '#ui/page/onboarding/onboarding-values.ts';
import { nuxIntroStateAtom } from '#ui/page/onboarding/tour-state.ts';
import { checklistDecisionAtom, checklistDismissedAtom } from './checklist-decision.ts';

const log = tagged('start-page');

export type HomeView = 'loading' | 'onboardingChecklist' | 'tabbedHome';

/** The page doesn't stay empty while something about the checklist can't be found out. */
const longestWaitMs = 2000;

/**
 * What stands below the omnibox. Once the tabs are there they stay, as long as the page does: only
 * behind the introduction nobody sees them change.
 */
export function useHomeView(): { view: HomeView; dismissChecklist: () => void } {
  const decision = useAtomValue(checklistDecisionAtom);
  const keepDismissed = useSetAtom(checklistDismissedAtom);
  const [hasTabs, setHasTabs] = useState(false);
  const isIntroOpen = useAtomValue(nuxIntroStateAtom) === 'visible';
  if (!hasTabs && (decision === 'hidden' || decision === 'never')) setHasTabs(true);
  // For one decision at most one of these two conditions holds, so setting state during rendering
  // settles after another pass.
  if (hasTabs && decision === 'shown' && isIntroOpen) setHasTabs(false);

  useEffect(() => {
    // Stored so that the next visit gets 'never' from the dismissal alone, without asking for the
    // other facts.
    if (decision === 'never') keepDismissed(true);
    if (decision !== 'pending') return;
    // A decision that comes in time clears this. 'shown' after 1500 ms brings the checklist; after
    // 2500 ms the tabs are there and stay, unless the introduction is open.
    const timer = setTimeout(() => setHasTabs(true), longestWaitMs);
    return () => clearTimeout(timer);
  }, [decision, keepDismissed]);

  // While the tabs stand, a 'shown' decision notes nothing, so the month doesn't start before the
  // checklist is on screen.
  const isShown = decision === 'shown' && !hasTabs;
  useEffect(() => {
    if (!isShown) return;
    // With false stored, a list whose steps are all done is still 'shown'; with nothing stored the
    // decision would be 'never', and the celebration would be cut off.
    keepDismissed(false);
    noteFirstShown().catch((error: unknown) =>
      log.warnRemoteNoPii('The checklist may be offered for too long', error),
    );
  }, [isShown, keepDismissed]);

  const dismissChecklist = useCallback(() => {
    keepDismissed(true);
    setHasTabs(true);
  }, [keepDismissed]);
  if (hasTabs) return { view: 'tabbedHome', dismissChecklist };
  return { view: isShown ? 'onboardingChecklist' : 'loading', dismissChecklist };
}

async function noteFirstShown(): Promise<void> {
  const key = 'onboardingChecklistNuxV2FirstShownMs';
  // Keeps the first time. Writing at each visit would start the month over, and the offer would
  // not run out.
  if ((await getOnboardingValue(key)) > 0) return;
  await setOnboardingValue(key, Date.now());
}
