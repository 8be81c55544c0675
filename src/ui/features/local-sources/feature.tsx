import type { Feature } from '#ui/shell/feature.ts';

/** What the application may read on this machine. */
const feature: Feature = {
  settingsTabs: [
    {
      id: 'local_files',
      titleKey: 'settings_local_files',
      order: 30,
      isShown: ({ localFiles }) => localFiles,
      load: () => import('./local-files-tab.tsx'),
    },
    {
      id: 'browser_data',
      titleKey: 'settings_browser_data',
      order: 40,
      isShown: ({ browserData }) => browserData,
      load: () => import('./browser-data-tab.tsx'),
    },
    {
      id: 'local_apps',
      titleKey: 'local_apps_settings',
      order: 50,
      isShown: ({ localApps }) => localApps,
      load: () => import('./local-apps-tab.tsx'),
    },
  ],
};

export default feature;
