/*
 * Declares to the shell where the omnibox appears: the launcher page, the search row in the
 * navigation, and two surroundings. Each load imports its component only when called, so this
 * module can be read without fetching them.
 */
import { Search } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/',
      window: 'launcher',
      // The export is handed over under the key Page; the other loads use Row and Surrounding in
      // the same way. Renaming an exported component means changing it here too.
      load: async () => ({ Page: (await import('./launcher/launcher-page.tsx')).LauncherPage }),
    },
  ],
  navigationRow: {
    to: '/search_results',
    navTab: 'search',
    icon: Search,
    labelKey: 'search',
    shortcut: 'Control+K',
    order: 5,
    load: async () => ({ Row: (await import('./navigation/search-row.tsx')).SearchRow }),
  },
  surroundings: [
    {
      id: 'search-modal',
      load: async () => ({ Surrounding: (await import('./modal/search-modal.tsx')).SearchModal }),
    },
    {
      id: 'launcher-surroundings',
      window: 'launcher',
      load: async () => ({
        Surrounding: (await import('./launcher/launcher-surroundings.tsx')).LauncherSurroundings,
      }),
    },
  ],
};

export default feature;
