import { atom, useAtomValue } from 'jotai';

/** How many suggested stacks the start page shows, as long as no developer wants another number. */
export const usualSuggestions = 3;

export const mostSuggestedAtom = atom<number | undefined>(undefined);
export const showsCardInfoAtom = atom(false);

/** What developers have changed about the stacks of the start page. */
export function useStackFeedOverrides() {
  return {
    mostSuggested: useAtomValue(mostSuggestedAtom) ?? usualSuggestions,
    /** Cards tell where a stack is in its life, and when it was last changed. */
    showsCardInfo: useAtomValue(showsCardInfoAtom),
  };
}
