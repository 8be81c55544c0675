import type { Feature } from '#ui/shell/feature.ts';
import { introductionPath, onboardingPath } from './paths.ts';
import { isSettled } from './progress/progress-here.ts';

/** The first minutes of newcomers, and what has changed for those who come back after long. */
const feature: Feature = {
  routes: [
    {
      path: onboardingPath,
      standsAlone: true,
      load: async () => ({ Page: (await import('./flow/onboarding-page.tsx')).OnboardingPage }),
    },
    {
      path: introductionPath,
      standsAlone: true,
      load: async () => ({
        Page: (await import('./introduction/introduction-page.tsx')).IntroductionPage,
      }),
    },
  ],
  firstPage: { isSettled, load: () => import('./progress/find-first-page.ts') },
};

export default feature;
