import { atom } from 'jotai';

/** Of all texts in a viewer. Hosts that let people choose set it. */
export const areLineNumbersHiddenAtom = atom(false);
