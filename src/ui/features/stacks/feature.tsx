/*
 * Names two surroundings of stacks, each imported only when its `load` is called.
 */
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  surroundings: [
    { id: 'follower', load: () => import('./follow/surrounding.tsx') },
    { id: 'refused-texts', load: () => import('./refused/surrounding.tsx') },
  ],
};

export default feature;
