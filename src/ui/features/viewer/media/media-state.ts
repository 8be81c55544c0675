import { atom } from 'jotai';

/** From 0 to 1, for all recordings of a viewer. */
export const volumeAtom = atom(1);
export const mutedAtom = atom(false);
