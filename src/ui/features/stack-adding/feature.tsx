/*
 * Registers a route and two surroundings with the shell, whose modules are imported when their
 * load functions are called.
 */
import type { Feature } from '#ui/shell/feature.ts';

/**
 * Shared by both surroundings, so they show the same module.
 */
const loadPicker = () => import('./picker/surrounding.tsx');

const feature: Feature = {
  routes: [
    {
      path: '/stack-creation-progress/:requestId',
      load: async () => ({
        Page: (await import('./prompt/stack-creation-progress-page.tsx')).StackCreationProgressPage,
      }),
    },
  ],
  surroundings: [
    { id: 'stack-picker', load: loadPicker },
    { id: 'stack-picker-of-launcher', load: loadPicker, window: 'launcher' },
  ],
};

export default feature;
