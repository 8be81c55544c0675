import { UsersRound } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  // One route: the page stays while the user goes from its start to a session.
  routes: [
    {
      path: '/cowork/:threadId?',
      load: async () => ({ Page: (await import('./page/cowork-page.tsx')).CoworkPage }),
    },
  ],
  navigationRow: {
    to: '/cowork',
    navTab: 'cowork',
    icon: UsersRound,
    labelKey: 'cowork',
    includesPagesBelow: true,
    order: 30,
    load: async () => ({ Row: (await import('./page/cowork-row.tsx')).CoworkRow }),
  },
  developerPanels: [
    {
      id: 'cowork-dev-panel',
      title: 'Cowork Dev Panel',
      load: async () => ({ Panel: (await import('./page/developer-panel.tsx')).CoworkDevPanel }),
    },
  ],
};

export default feature;
