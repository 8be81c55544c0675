import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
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
