/*
 * Decides whether the introduction stands over the start page and follows it until it has closed.
 * The decision waits for the stored seen flag and the onboarding window, and the outcome goes to
 * nuxIntroStateAtom as 'idle', 'visible' or 'pending-handoff'. Whoever draws the introduction
 * calls handleExitStart when closing begins and handleExitComplete when it has ended. Between the
 * two isVisible stays true, and a timer ends that phase if the second call doesn't come.
 */
import { useSetAtom } from 'jotai';
import { useCallback, useEffect, useRef, useState } from 'react';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useEndSmartChipsTour } from '#ui/features/chips/entry.ts';
import { useHasSeenCorvaneHomepageAnimation } from '#ui/page/onboarding/homepage-animation.ts';
import { useOnboardingValues } from '#ui/page/onboarding/onboarding-values.ts';
import { nuxIntroStateAtom } from '#ui/page/onboarding/tour-state.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { useIsWithinPostOnboardingWindow } from './post-onboarding-window.ts';

const log = tagged('nux-intro');

/** More time than closing takes. */
const closingLimitMs = 2000;

/**
 * Whether the introduction stands over the start page: once, for who has just signed up. The page
 * appears anew when it closes.
 */
export function useNuxIntro() {
  const { onboardingValues, setOnboardingValue } = useOnboardingValues();
  const isNew = useIsWithinPostOnboardingWindow();
  const { replayCorvaneHomepageAnimation: replayEntrance } = useHasSeenCorvaneHomepageAnimation();
  const setState = useSetAtom(nuxIntroStateAtom);
  const [isVisible, setIsVisible] = useState(false);
  const hasActivated = useRef(false);

  const { surface, veskExperience } = getEnvironmentContext() ?? {};
  const isSupported =
    !isLauncherWindow && surface === 'desktop' && veskExperience === 'vesk_native';
  const isSeen = onboardingValues?.seenNuxIntroModal;
  const isKnown = isSeen !== undefined && isNew !== undefined;
  // Undefined means not yet known, so that the effect below can wait instead of settling on 'idle'
  // too early. An unsupported window gives false at once, without waiting for the two values.
  const shouldActivate = isSupported && (isKnown ? !isSeen && isNew : undefined);
  useEffect(() => {
    // After activation the decision is final. Leaving sets the seen flag, which turns
    // shouldActivate to false; without the ref this effect would then overwrite 'pending-handoff'
    // with 'idle' while the introduction is still closing.
    if (shouldActivate === undefined || hasActivated.current) return;
    log.infoRemoteNoPii('[nux-intro] activation decision', {
      shouldActivate,
      isSupported,
      isSeen,
      isWithinPostOnboardingWindow: isNew,
    });
    if (!shouldActivate) return setState('idle');
    hasActivated.current = true;
    setIsVisible(true);
    setState('visible');
  }, [shouldActivate, isSupported, isSeen, isNew, setState]);
  // Closed, and it won't come again.
  useEffect(() => {
    if (isSeen && !isVisible) setState('idle');
  }, [isSeen, isVisible, setState]);

  const endTour = useEndSmartChipsTour();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A timer left running would log a warning and set state after the page is gone.
  useEffect(() => () => clearTimeout(timer.current), []);
  const handleExitStart = useCallback(
    (isSkipped: boolean) => {
      log.infoRemoteNoPii('[nux-intro] exit started, persisting seen flag');
      setOnboardingValue('seenNuxIntroModal', true).catch((error: unknown) =>
        log.warnRemoteNoPii('[nux-intro] it may come again', error),
      );
      // Who skips it wants to begin, and no second tour.
      if (isSkipped) void endTour();
      log.infoRemoteNoPii('[nux-intro] retriggering homepage animation');
      replayEntrance();
      setState('pending-handoff');
      timer.current = setTimeout(() => {
        log.warnRemoteNoPii('[nux-intro] exit-complete failsafe fired');
        setIsVisible(false);
      }, closingLimitMs);
    },
    [setOnboardingValue, endTour, replayEntrance, setState],
  );
  const handleExitComplete = useCallback(() => {
    // An orderly end must stop the timer, or it would warn of a failure that didn't happen.
    clearTimeout(timer.current);
    setIsVisible(false);
    log.infoRemoteNoPii('[nux-intro] exit completed');
  }, []);
  return { isVisible, handleExitStart, handleExitComplete };
}
