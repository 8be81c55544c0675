import type { Feature } from '#ui/shell/feature.ts';

const loadPicker = () => import('./picker/surrounding.tsx');

const feature: Feature = {
  surroundings: [
    { id: 'stack-picker', load: loadPicker },
    { id: 'stack-picker-of-launcher', load: loadPicker, window: 'launcher' },
  ],
};

export default feature;
