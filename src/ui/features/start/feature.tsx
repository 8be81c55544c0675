import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    { path: '/', load: async () => ({ Page: (await import('./start-page.tsx')).StartPage }) },
  ],
};

export default feature;
