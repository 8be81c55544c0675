/*
 * Adds the route of a compose session, whose page code is imported when the route loads.
 */
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/compose/:sessionId',
      load: async () => ({ Page: (await import('./page/compose-page.tsx')).ComposePage }),
    },
  ],
};

export default feature;
