/*
 * Gives the shell one surrounding part of the daily brief, whose module is imported when `load` is
 * called.
 */
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  surroundings: [
    { id: 'daily-brief-conversation', load: () => import('./assistant/keep-conversation.tsx') },
  ],
};

export default feature;
