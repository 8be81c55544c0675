import { isListOfTexts, storedAtom } from '../stored-atom.ts';

/** Flags that a developer works with stand first. */
export const pinnedFlagsAtom = storedAtom<readonly string[]>(
  'pinnedFeatureFlags',
  [],
  isListOfTexts,
);
