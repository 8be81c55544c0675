import { atom } from 'jotai';

/** The user gets the tour, or has it before them: other hints of the start page wait. */
export const smartChipsTourEligibleAtom = atom(false);
export const smartChipsTourStartedAtom = atom(false);
/** A step of it is on screen. It makes way for what the user does in between. */
export const smartChipsTourShownAtom = atom(false);
/**
 * How far the introduction is that comes before everything else on the start page. Tours wait until it
 * is "idle": over, or not to come. Undefined until that is known.
 */
export const nuxIntroStateAtom = atom<'visible' | 'pending-handoff' | 'idle' | undefined>(
  undefined,
);
/** Something more important is on the page. The first holds back the other hints too. */
export const onboardingOverlaySuppressedAtom = atom(false);
export const smartChipsTourSuppressedAtom = atom(false);
