import { isListOfTexts, storedAtom } from '#ui/page/settings/stored-atom.ts';

/** Flags that a developer works with stand first. */
export const pinnedFlagsAtom = storedAtom<readonly string[]>(
  'pinnedFeatureFlags',
  [],
  isListOfTexts,
);
