import { useCallback, useEffect, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useHasSeenCorvaneHomepageAnimation } from '#ui/page/onboarding/homepage-animation.ts';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';

/** What appears at the moment; what comes after it is still hidden. */
export type PageEntranceStep = 'greeting' | 'omnibox' | 'contents' | 'complete';

const nextStep = { greeting: 'omnibox', omnibox: 'contents', contents: 'complete' } as const;

/** Milliseconds: longer than any step takes. Animations don't end in windows that nobody sees. */
const longestStepMs = 3500;

const log = tagged('start-page');

/** The first time that a user sees it, the start page builds itself up. */
export function usePageEntrance() {
  const isWanted = useFeatureEnabled('vesk_2025_10_10_corvane_home_page_animate_in', false);
  const hasReducedMotion = useReducedMotion();
  const { hasSeenCorvaneHomepageAnimation: hasSeen, updateHasSeenCorvaneHomepageAnimation: note } =
    useHasSeenCorvaneHomepageAnimation();
  const isEntering = isWanted && !hasReducedMotion && hasSeen === false;
  const [{ step, wasEntering }, setState] = useState<{
    step: PageEntranceStep;
    wasEntering: boolean;
  }>({ step: 'greeting', wasEntering: isEntering });
  if (wasEntering !== isEntering) setState({ step: 'greeting', wasEntering: isEntering });

  /** Does nothing when another step is on. */
  const end = useCallback((ended: keyof typeof nextStep) => {
    setState((state) => (state.step === ended ? { ...state, step: nextStep[ended] } : state));
  }, []);
  useEffect(() => {
    if (!isEntering) return;
    if (step === 'complete') {
      note(true).catch((error: unknown) => log.warnRemoteNoPii('It will enter again', error));
      return;
    }
    const complete = () => setState((state) => ({ ...state, step: 'complete' }));
    const timer = setTimeout(complete, longestStepMs);
    return () => clearTimeout(timer);
  }, [isEntering, step, note]);
  return { step: isEntering ? step : 'complete', end } as const;
}
