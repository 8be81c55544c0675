import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/stacks/:shareId',
      load: async () => ({ Page: (await import('./route/stack-page.tsx')).StackPageRoute }),
    },
  ],
};

export default feature;
