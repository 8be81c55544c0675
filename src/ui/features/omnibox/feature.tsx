import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/',
      window: 'launcher',
      load: async () => ({ Page: (await import('./launcher/launcher-page.tsx')).LauncherPage }),
    },
  ],
};

export default feature;
