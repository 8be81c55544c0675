/*
 * Runs the tour of the chips as a small state machine: eligible, started, steps 1 to 3 at the
 * chips, a simulated tap, then step 4 at the open prompts. Eligibility joins the first day, the
 * stored values and the answer of the account; the start also waits for the greeting, for
 * suppression to end and for the chips. Shared atoms tell the rest of the page how far it is,
 * while each step is stored so that a later start can go on from it.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useOnboardingValues } from '#ui/page/onboarding/onboarding-values.ts';
import {
  nuxIntroStateAtom,
  onboardingOverlaySuppressedAtom,
  smartChipsTourEligibleAtom,
  smartChipsTourShownAtom,
  smartChipsTourStartedAtom,
  smartChipsTourSuppressedAtom,
} from '#ui/page/onboarding/tour-state.ts';
import {
  tourCompleteEvent,
  tourNextClickEvent,
  tourStartEvent,
  tourStepShownEvent,
} from '../chip-events.ts';
import { useNuxPhase } from '../first-login.ts';

const log = tagged('smart-chips-tour');

export const totalSteps = 4;

/** How long the page rests between the greeting and the tour. */
const settleDelayMs = 600;
/** How long the pointer of the tour taps on the first chip before its prompts open. */
const chipsTapDelayMs = 900;

export interface SmartChipsTourOptions {
  isSmartChipsEnabled: boolean;
  isTypeaheadOpen: boolean;
  /** True once the chips that the tour points at are on the page. */
  chipsInDom: boolean;
}

/** Shows new users on their first day what the chips are for, once on all of their machines. */
export function useSmartChipsTour({
  isSmartChipsEnabled,
  isTypeaheadOpen,
  chipsInDom,
}: SmartChipsTourOptions) {
  const { reportQepEvent } = useAnalytics();
  const { onboardingValues, setOnboardingValue } = useOnboardingValues();
  const isFirstDay = useNuxPhase() === 'day0';
  const isCompletedElsewhere = useIsCompletedOnAccount();
  const [isCompletedNow, setIsCompletedNow] = useState(false);
  const tourCompleted =
    isCompletedNow || onboardingValues?.smartChipsTourCompleted || isCompletedElsewhere === true;
  // Both stores must have answered first: undefined from either one means not yet, so the tour
  // can't flash up for someone who has completed it.
  const isEligible =
    isSmartChipsEnabled &&
    isFirstDay &&
    onboardingValues !== undefined &&
    isCompletedElsewhere !== undefined &&
    !tourCompleted &&
    getEnvironmentContext()?.surface !== 'extension';
  const setEligible = useSetAtom(smartChipsTourEligibleAtom);
  // Withdrawn on unmount, since other hints wait as long as the atom is true.
  useEffect(() => {
    setEligible(isEligible);
    return () => setEligible(false);
  }, [isEligible, setEligible]);

  const isIntroOver = useAtomValue(nuxIntroStateAtom) === 'idle';
  // The delayed value is reset in an effect, one render late. Checking the condition again makes
  // this false at once when the greeting returns.
  const isSettled = useIsLater(isIntroOver, settleDelayMs) && isIntroOver;
  const isOverlaySuppressed = useAtomValue(onboardingOverlaySuppressedAtom);
  const isSuppressed = useAtomValue(smartChipsTourSuppressedAtom) || isOverlaySuppressed;

  const [isStarted, setIsStarted] = useAtom(smartChipsTourStartedAtom);
  const [currentStep, setCurrentStep] = useState(0);
  const [isPaused, setIsPaused] = useState(false);
  // Keeps the start to once per mount: when suppression ends and canStart turns true again, the
  // tour goes on at its step and no second start is reported.
  const hasStarted = useRef(false);
  const canStart = isEligible && !isSuppressed && isSettled && chipsInDom;
  const storedStep = onboardingValues?.smartChipsTourStep ?? 0;
  useEffect(() => {
    if (!canStart || hasStarted.current) return;
    hasStarted.current = true;
    // A stored 3 resumes at step 3, a stored 4 goes straight to the prompts, and 0 or nothing
    // begins at 1.
    setCurrentStep(storedStep > 0 ? storedStep : 1);
    setIsStarted(true);
    reportQepEvent(tourStartEvent());
  }, [canStart, storedStep, setIsStarted, reportQepEvent]);

  // The atom is shared and can still be true from an earlier mount. The ref makes sure that this
  // mount has set its own step.
  const isRunning = isStarted && hasStarted.current;
  useEffect(() => {
    // Step 0 means no step. Storing it here would race with the end of the tour, which resets the
    // stored step itself.
    if (!isRunning || currentStep === 0) return;
    // Without it the tour begins anew after a restart.
    setOnboardingValue('smartChipsTourStep', currentStep).catch(warn);
    reportQepEvent(tourStepShownEvent(currentStep));
  }, [isRunning, currentStep, setOnboardingValue, reportQepEvent]);

  const [isTapping, setIsTapping] = useState(false);
  // The step stays at 3 during the tap. When the time is up both values change together, and step
  // 4 opens the prompts. Ending the tour clears isTapping and with it the timer.
  useEffect(() => {
    if (!isTapping) return;
    const timer = setTimeout(() => {
      setIsTapping(false);
      setCurrentStep(totalSteps);
    }, chipsTapDelayMs);
    return () => clearTimeout(timer);
  }, [isTapping]);

  // Stable, because the tooltip has it among the dependencies of its search for the chip.
  const pause = useCallback(() => setIsPaused(true), []);
  const resume = useCallback(() => setIsPaused(false), []);
  const goToNextStep = () => {
    reportQepEvent(tourNextClickEvent(currentStep));
    // From 1 to 2 and from 2 to 3 the step just counts up. From 3 the tap comes first, and its
    // timer sets 4.
    if (currentStep === totalSteps - 1) setIsTapping(true);
    else if (currentStep < totalSteps) setCurrentStep(currentStep + 1);
  };
  const endTour = useEndSmartChipsTour();
  const markComplete = async () => {
    // Local state goes first so that the tour vanishes at once, whether or not storing works.
    // isCompletedNow keeps it from starting again meanwhile. Completion is reported only if it was
    // stored.
    setCurrentStep(0);
    setIsTapping(false);
    setIsStarted(false);
    setIsCompletedNow(true);
    if (await endTour()) reportQepEvent(tourCompleteEvent());
  };

  // Typeahead and pause hide the tour but leave the step alone, so it reappears where it was.
  const isOpen = isRunning && isEligible && !isTypeaheadOpen && !isPaused;
  const isVisible = isOpen && !isSuppressed && isSettled;
  const isAtChips = currentStep >= 1 && currentStep < totalSteps;
  // Built on isOpen, not isVisible: suppression takes away the spotlight and the bubbles at the
  // chips, but doesn't close the last step.
  const isAtPrompts = isOpen && currentStep === totalSteps;
  const showSpotlight = isVisible && (currentStep >= 1 || isTapping);
  const isShown = showSpotlight || isAtPrompts;
  const setIsShown = useSetAtom(smartChipsTourShownAtom);
  // Cleared on unmount too, as the atom would otherwise go on reporting a step on screen.
  useEffect(() => {
    setIsShown(isShown);
    return () => setIsShown(false);
  }, [isShown, setIsShown]);
  return {
    /** One of the bubbles at the chips is shown. */
    isActive: isVisible && isAtChips && !isTapping,
    isPending: isEligible && !isRunning,
    isPaused,
    isChipsTapActive: isEligible && isTapping && !isPaused,
    /** The last step: prompts are open. */
    isBeat4Active: isAtPrompts,
    showSpotlight,
    currentStep,
    totalSteps,
    goToNextStep,
    pause,
    resume,
    markComplete,
    tourCompleted,
  };
}

/** Keeps it from coming, or from coming again, on all machines of the user. Answers whether that is stored. */
export function useEndSmartChipsTour(): () => Promise<boolean> {
  const { setOnboardingValue } = useOnboardingValues();
  return useCallback(async () => {
    // Not awaited, so a failing account call neither delays nor changes the result, which speaks
    // for the onboarding values alone.
    getp('onboarding').setSmartChipsTourCompleted().catch(warn);
    try {
      // Completion is written before the step is reset: if the second write fails, the tour still
      // counts as completed, though the answer is false.
      await setOnboardingValue('smartChipsTourCompleted', true);
      await setOnboardingValue('smartChipsTourStep', 0);
      return true;
    } catch (error) {
      warn(error);
      return false;
    }
  }, [setOnboardingValue]);
}

function warn(error: unknown): void {
  log.warnRemoteNoPii('The state of the tour could not be kept', error);
}

/** Undefined until the account has been asked. When that fails, this machine alone decides. */
function useIsCompletedOnAccount(): boolean | undefined {
  const [isCompleted, setIsCompleted] = useState<boolean>();
  useEffect(() => {
    // An answer that comes after unmount is dropped. A failed call counts as false, which lets the
    // stored values decide.
    let isCurrent = true;
    getp('onboarding')
      .getSmartChipsTourCompleted()
      .catch(() => false)
      .then((answer) => isCurrent && setIsCompleted(answer));
    return () => {
      isCurrent = false;
    };
  }, []);
  return isCompleted;
}

/** Turns true some time after the condition has, and false at once. */
function useIsLater(condition: boolean, delayMs: number): boolean {
  const [isLater, setIsLater] = useState(false);
  useEffect(() => {
    if (!condition) return;
    const timer = setTimeout(() => setIsLater(true), delayMs);
    // Runs when the condition ends or the delay changes, so the full time has to pass again before
    // it turns true.
    return () => {
      clearTimeout(timer);
      setIsLater(false);
    };
  }, [condition, delayMs]);
  return isLater;
}
