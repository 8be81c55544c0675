import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  surroundings: [
    {
      id: 'chat-forward-tour',
      load: async () => ({
        Surrounding: (await import('./tooltips/chat-forward-tour.tsx')).ChatForwardTour,
      }),
    },
  ],
};

export default feature;
