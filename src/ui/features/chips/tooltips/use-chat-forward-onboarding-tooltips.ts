/*
 * Works out whether the passive and active hints may be offered, publishes that in shared atoms,
 * and moves through the steps once something else has set the step to 1. Ending by the last button
 * or by leaving the page goes through the same path, which resets the shared state and stores that
 * both kinds were shown.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import { tagged } from '#runtime/logging/logger.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useOnboardingValues } from '#ui/page/onboarding/onboarding-values.ts';
import { smartChipsTourEligibleAtom } from '#ui/page/onboarding/tour-state.ts';
import {
  chatForwardTooltips,
  lastChatForwardStep,
  useChatForwardLoginCutoff,
} from './chat-forward-tooltips.ts';

const log = tagged('chat-forward-tour');

const {
  stepAtom,
  areShownAtom,
  modeAtom,
  canShowPassiveAtom,
  canShowActiveAtom,
  isPassiveShownAtom,
  isActiveShownAtom,
} = chatForwardTooltips;

/**
 * Says whether the hints about the new start page can be shown, and leads through them. They come once
 * on each installation: whatever ends them, they are done.
 */
export function useChatForwardOnboardingTooltips() {
  const { pathname } = useLocation();
  const { isExistingUserBeforeChatForward: isLongStanding } = useChatForwardLoginCutoff();
  const isWanted = useFeatureEnabled('vesk_2026_02_23_chat_forward_onboarding_tooltips');
  const hasOtherTour = useAtomValue(smartChipsTourEligibleAtom);
  const { hasLoadedOnboardingValues, setOnboardingValue } = useOnboardingValues();
  const isPassiveShown = useAtomValue(isPassiveShownAtom);
  const isActiveShown = useAtomValue(isActiveShownAtom);
  const [step, setStep] = useAtom(stepAtom);
  const [areShown, setAreShown] = useAtom(areShownAtom);
  const setMode = useSetAtom(modeAtom);

  // Values that are still loading count as a no, so nothing is offered too early. Once hints are
  // shown or a step is set this turns false, which also withdraws the offer.
  const canBegin =
    isWanted &&
    hasLoadedOnboardingValues &&
    isLongStanding &&
    !areShown &&
    !hasOtherTour &&
    step === 0;
  const setCanShowPassive = useSetAtom(canShowPassiveAtom);
  const setCanShowActive = useSetAtom(canShowActiveAtom);
  useEffect(() => {
    setCanShowPassive(canBegin && !isPassiveShown);
    setCanShowActive(canBegin && !isActiveShown);
  }, [canBegin, isPassiveShown, isActiveShown, setCanShowPassive, setCanShowActive]);

  const markShown = useCallback(() => {
    // The writes run one after the other and skip what is stored already. If the first fails, the
    // second isn't tried.
    const keep = async () => {
      if (!isPassiveShown)
        await setOnboardingValue('chatForwardOnboardingTooltipsPassiveShown', true);
      if (!isActiveShown)
        await setOnboardingValue('chatForwardOnboardingTooltipsActiveShown', true);
    };
    keep().catch((error: unknown) => log.warnRemoteNoPii('The hints may come again', error));
  }, [isPassiveShown, isActiveShown, setOnboardingValue]);
  const complete = useCallback(() => {
    setStep(0);
    setAreShown(false);
    setMode(null);
    markShown();
  }, [setStep, setAreShown, setMode, markShown]);

  const isAtEnd = step >= lastChatForwardStep;
  // Stores it as soon as the last step appears, so that closing the app there, without the button,
  // doesn't bring the hints back.
  useEffect(() => {
    if (isAtEnd) markShown();
  }, [isAtEnd, markShown]);

  // The hints belong to the page on which they began.
  const [shownOn, setShownOn] = useState(pathname);
  // Follows the path only while no step is shown. Begun on "/a", the tour keeps "/a"; a move to
  // "/b" then differs, hides the bubble in that same render and lets the effect below end the
  // tour. With the step back at 0, "/b" is taken over.
  if (step === 0 && shownOn !== pathname) setShownOn(pathname);
  const isOnOtherPage = shownOn !== pathname;
  useEffect(() => {
    if (isOnOtherPage) complete();
  }, [isOnOtherPage, complete]);

  return {
    step,
    isActive: step > 0 && !isOnOtherPage,
    goOn: () => (isAtEnd ? complete() : setStep(step + 1)),
  };
}
