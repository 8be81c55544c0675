/*
 * Registers the apps page with the shell as a navigation row and a settings tab, whose components
 * are imported only when a load function runs.
 */
import { Blocks } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  navigationRow: {
    to: '/settings/apps',
    navTab: 'apps',
    icon: Blocks,
    labelKey: 'apps',
    order: 40,
    load: async () => ({ Row: (await import('./navigation/apps-nav-link.tsx')).AppsNavLink }),
  },
  settingsTabs: [
    {
      id: 'apps',
      titleKey: 'settings_apps',
      order: 15,
      load: () => import('./apps-tab/tab.tsx'),
    },
  ],
};

export default feature;
