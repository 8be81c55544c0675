/*
 * Registers the tour of the page hints as a surrounding, imported only when load is called.
 */
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  surroundings: [
    {
      id: 'chat-forward-tour',
      load: async () => ({
        Surrounding: (await import('./tooltips/chat-forward-onboarding-tour.tsx'))
          .ChatForwardOnboardingTour,
      }),
    },
  ],
};

export default feature;
