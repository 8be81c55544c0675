/*
 * Registers the developer tabs of the settings, and the panels that surround the page, with the
 * shell. Each tab is tied to a flag of its own, so one can be shown without the others.
 */
import type { Feature } from '#ui/shell/feature.ts';

/** Tools for those who work on the product. */
const feature: Feature = {
  settingsTabs: [
    {
      id: 'features',
      titleKey: 'features',
      order: 100,
      isShown: ({ internalFeatures }) => internalFeatures,
      // The dynamic import keeps the tab's code out of the initial load until `load` is called.
      // The other entries do the same, so a static import of a tab here would undo it.
      load: () => import('./flags/tab.tsx'),
    },
    {
      id: 'developer',
      titleKey: 'developer',
      order: 110,
      isShown: ({ internalDeveloper }) => internalDeveloper,
      load: () => import('./tools/tab.tsx'),
    },
    {
      id: 'error_history',
      titleKey: 'error_history',
      order: 120,
      isShown: ({ internalErrorHistory }) => internalErrorHistory,
      load: () => import('./diagnostics/error-history-tab.tsx'),
    },
    {
      id: 'worker_health',
      titleKey: 'settings_worker_health',
      order: 130,
      isShown: ({ internalWorkerHealth }) => internalWorkerHealth,
      load: () => import('./diagnostics/worker-health-tab.tsx'),
    },
    {
      id: 'discovery_profiler',
      titleKey: 'settings_discovery_profiler',
      order: 140,
      isShown: ({ internalDiscoveryProfiler }) => internalDiscoveryProfiler,
      load: () => import('./diagnostics/discovery-profiler-tab.tsx'),
    },
  ],
  surroundings: [{ id: 'panels', load: () => import('./panels/surrounding.tsx') }],
};

export default feature;
