import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [{ path: '/', load }],
};

export default feature;

async function load() {
  const [{ StartPage }, { loadFirstPanel }] = await Promise.all([
    import('./start-page.tsx'),
    import('./tabs/load-first-panel.ts'),
  ]);
  // Should it fail, the panel says so where it would stand.
  loadFirstPanel().catch(() => {});
  return { Page: StartPage };
}
