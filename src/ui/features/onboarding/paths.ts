export const onboardingPath = '/onboarding';
/** Shows who comes back after long that there are two windows now. */
export const introductionPath = '/transition-onboarding';
