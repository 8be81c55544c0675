/*
 * Offers the search results page under one path, with a separate route for the launcher, importing
 * it on load.
 */
import type { Feature, FeatureRoute } from '#ui/shell/feature.ts';

const load: FeatureRoute['load'] = async () => ({
  Page: (await import('./page/search-results-page.tsx')).SearchResultsPage,
});

const feature: Feature = {
  routes: [
    { path: '/search_results', load },
    { path: '/search_results', window: 'launcher', load },
  ],
};

export default feature;
