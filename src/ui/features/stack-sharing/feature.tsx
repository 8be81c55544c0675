/*
 * Registers one developer panel with the shell; its code is imported only when load runs.
 */
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  developerPanels: [
    {
      id: 'autostacks',
      title: 'Autostack Devtools',
      load: async () => ({
        Panel: (await import('./automatic/autostack-devtools.tsx')).AutostackDevtools,
      }),
    },
  ],
};

export default feature;
