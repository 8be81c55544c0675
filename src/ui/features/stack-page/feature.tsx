/*
 * Registers the pages of a stack under three base paths, each with a `new` and a `:shareId` route,
 * and imports a page's code when its route is loaded.
 */
import type { Feature, FeatureRoute } from '#ui/shell/feature.ts';

const loadStack: FeatureRoute['load'] = async () => ({
  Page: (await import('./route/stack-page.tsx')).StackPageRoute,
});
const loadNewStack: FeatureRoute['load'] = async () => ({
  Page: (await import('./route/new-stack-page.tsx')).NewStackPageRoute,
});

const feature: Feature = {
  // The last two for programs that hold our pages.
  routes: ['/stacks', '/e/stacks', '/embed/stacks'].flatMap((base) => [
    { path: `${base}/new`, load: loadNewStack },
    { path: `${base}/:shareId`, load: loadStack },
  ]),
};

export default feature;
