import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  surroundings: [{ id: 'follower', load: () => import('./follow/surrounding.tsx') }],
};

export default feature;
