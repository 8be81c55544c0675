/** Only for those who set up a team: they could have done them on the web as well. */
export const webSteps = ['profile-company-info', 'app-suite', 'app-standalone'] as const;
const desktopSteps = ['Profiling', 'BrowserProfiles', 'LocalFiles'] as const;

export type OnboardingStep = (typeof webSteps)[number] | (typeof desktopSteps)[number];

/** What one user goes through. It stands once it is made: answers that are given take no step out of it. */
export interface OnboardingPlan {
  steps: readonly OnboardingStep[];
  /** How many steps the user has done elsewhere; the count goes on from there. */
  countBefore: number;
  current: OnboardingStep;
}

/** How the cloud keeps it, for all machines. Both are empty while there is nothing. */
export interface StoredStage {
  variant: string;
  /** The name of a step in capital letters, or "COMPLETE". */
  stage: string;
}

export interface PlanFacts {
  stored: StoredStage;
  isAdmin: boolean;
  hasToldWork: boolean;
  /** The browser in which links open has profiles that can be read. */
  hasBrowserProfiles: boolean;
}

const webVariant = 'SELF_SERVE_V3';
export const desktopVariant = 'DESKTOP_V3';
const isOfDesktop = (variant: string) => variant === desktopVariant || variant === 'DESKTOP_V2';

/** Begun here or on another machine, and left before its end. */
export function isUnfinished({ variant, stage }: StoredStage): boolean {
  return (isOfDesktop(variant) || variant === webVariant) && stage !== '' && stage !== 'COMPLETE';
}

/** Of the onboarding in this application, here or on another machine. */
export function isComplete({ variant, stage }: StoredStage): boolean {
  return isOfDesktop(variant) && stage === 'COMPLETE';
}

export function makePlan({
  stored,
  isAdmin,
  hasToldWork,
  hasBrowserProfiles,
}: PlanFacts): OnboardingPlan {
  const isBegunHere = isUnfinished(stored) && isOfDesktop(stored.variant);
  const isDoneOnWeb = stored.stage === 'COMPLETE' && !isOfDesktop(stored.variant);
  const own: OnboardingStep[] = hasBrowserProfiles
    ? ['BrowserProfiles', 'LocalFiles']
    : ['LocalFiles'];
  const before: readonly OnboardingStep[] = isAdmin ? webSteps : ['Profiling'];
  // An administrator comes to the steps of the desktop only after those of the web.
  const isBeforeDone = isDoneOnWeb || (isAdmin ? isBegunHere : hasToldWork && !isBegunHere);
  const steps = isBeforeDone ? own : [...before, ...own];
  const left = steps.find((step) => stageOf(step) === stored.stage);
  return {
    steps,
    countBefore: isBeforeDone ? webSteps.length : 0,
    current: left ?? steps[0] ?? 'LocalFiles',
  };
}

export const stageOf = (step: OnboardingStep): string => step.toUpperCase();

export function toStored(step: OnboardingStep): StoredStage {
  const isOfWeb = webSteps.some((other) => other === step);
  return { variant: isOfWeb ? webVariant : desktopVariant, stage: stageOf(step) };
}

export function isStep(value: unknown): value is OnboardingStep {
  return [...webSteps, ...desktopSteps].some((step) => step === value);
}
