/*
 * Registers the stacks pages and the stacks block of the navigation with the shell, each behind a
 * dynamic import so that its code is loaded only when needed.
 */
import type { Feature, FeatureRoute } from '#ui/shell/feature.ts';

/**
 * One loader for three paths, which all show the same page.
 */
const loadStacks: FeatureRoute['load'] = async () => ({
  Page: (await import('./page/stacks-page.tsx')).StacksPage,
});

const feature: Feature = {
  // The last two for programs that hold our pages.
  routes: [
    ...['/stacks', '/e/stacks', '/embed/stacks'].map((path) => ({ path, load: loadStacks })),
    {
      path: '/published_content',
      load: async () => ({
        Page: (await import('./published/published-content-page.tsx')).PublishedContentPage,
      }),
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
