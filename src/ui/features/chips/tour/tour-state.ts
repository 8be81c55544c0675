import { atom } from 'jotai';

/** The user gets the tour, or has it before them: other hints of the start page wait. */
export const smartChipsTourEligibleAtom = atom(false);
export const smartChipsTourStartedAtom = atom(false);
/** A step of it is on screen. It makes way for what the user does in between. */
export const smartChipsTourShownAtom = atom(false);
/** How far the first greeting of the start page is. The tour waits until it is "idle". */
export const nuxIntroStateAtom = atom<'visible' | 'pending-handoff' | 'idle'>('idle');
/** Something more important is on the page. The first holds back the other hints too. */
export const onboardingOverlaySuppressedAtom = atom(false);
export const smartChipsTourSuppressedAtom = atom(false);
