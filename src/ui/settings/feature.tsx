/*
 * Describes the settings page to the shell: its routes, with and without a tab in the address, and
 * its navigation row. The page's code is imported only when `load` is called.
 */
import { Settings } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const load = async () => ({ Page: (await import('./settings-page.tsx')).SettingsPage });

const feature: Feature = {
  routes: [
    { path: '/settings', load },
    { path: '/settings/:tab', load },
  ],
  navigationRow: {
    to: '/settings',
    navTab: 'settings',
    icon: Settings,
    labelKey: 'open_settings',
    includesPagesBelow: true,
    order: 900,
    isAtEnd: true,
  },
};

export default feature;
