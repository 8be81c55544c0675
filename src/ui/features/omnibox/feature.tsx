import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/',
      window: 'launcher',
      load: async () => ({ Page: (await import('./launcher/launcher-page.tsx')).LauncherPage }),
    },
  ],
  surroundings: [
    {
      id: 'search-modal',
      load: async () => ({ Surrounding: (await import('./modal/search-modal.tsx')).SearchModal }),
    },
  ],
};

export default feature;
