import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/stacks',
      load: async () => ({ Page: (await import('./page/stacks-page.tsx')).StacksPage }),
    },
    {
      path: '/stacks/new',
      load: async () => ({ Page: (await import('./new/new-stack-page.tsx')).NewStackPage }),
    },
  ],
  navigationBlocks: [
    {
      id: 'stacks',
      order: 10,
      hasCollapsedForm: true,
      load: async () => ({ Block: (await import('./navigation/stacks-block.tsx')).StacksBlock }),
    },
  ],
};

export default feature;
