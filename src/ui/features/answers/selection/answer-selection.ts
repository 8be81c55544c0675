import { type Atom, atom } from 'jotai';
import { createContext } from 'react';
import type { ShownResult } from '#ui/features/results/entry.ts';

/** Results in answers that the user has picked. Keep the object: another one draws all answers anew. */
export interface AnswerSelection {
  selectedUuidsAtom: Atom<ReadonlySet<string>>;
  toggle: (result: ShownResult) => void;
}

export const nothingSelectedAtom: AnswerSelection['selectedUuidsAtom'] = atom(new Set<string>());

/** Without one, results can only be opened. */
export const AnswerSelectionContext = createContext<AnswerSelection | undefined>(undefined);
