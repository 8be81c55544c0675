import type { Feature } from '#ui/shell/feature.ts';
import { introductionPath, onboardingPath } from './paths.ts';
import { isSettled } from './progress/progress-here.ts';

/** The first minutes of newcomers, and what has changed for those who come back after long. */
const feature: Feature = {
  routes: [
    {
      path: onboardingPath,
      standsAlone: true,
      load: async () => ({
        Page: (await import('./flow/desktop-onboarding.tsx')).DesktopOnboarding,
      }),
    },
    {
      path: introductionPath,
      standsAlone: true,
      load: async () => ({
        Page: (await import('./introduction/dual-mode-onboarding.tsx')).DualModeOnboarding,
      }),
    },
  ],
  firstPage: { isSettled, load: () => import('./progress/find-first-page.ts') },
};

export default feature;
