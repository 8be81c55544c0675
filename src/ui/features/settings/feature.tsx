/*
 * Registers the settings pages, two tabs and the navigation row with the shell. Pages and tabs are
 * given as functions with dynamic imports, so their code is fetched only when one is called.
 */
import { Settings } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

/**
 * Shared by both routes, so the address with a tab and the one without lead to the same page.
 */
const load = async () => ({ Page: (await import('./settings-page.tsx')).SettingsPage });

const feature: Feature = {
  routes: [
    { path: '/settings', load },
    { path: '/settings/:tab', load },
  ],
  settingsTabs: [
    {
      id: 'general',
      titleKey: 'settings_general',
      order: 10,
      load: () => import('./general/tab.tsx'),
    },
    {
      id: 'keyboard_shortcuts',
      titleKey: 'settings_keyboard_shortcuts',
      order: 20,
      load: () => import('./keyboard-shortcuts/tab.tsx'),
    },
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
