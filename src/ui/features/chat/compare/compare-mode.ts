import { atomWithStorage } from 'jotai/utils';

/** What two answers differ in. Everything else is the same for both. */
export type ComparedChoice = 'model' | 'agent';

/** Models or agents by id: the empty one leaves the choice to the assistant, undefined to the picker. */
export type SideChoices = readonly [left?: string | undefined, right?: string | undefined];

export interface CompareMode {
  /** Absent while the mode is off. */
  by?: ComparedChoice | undefined;
  model?: SideChoices;
  agent?: SideChoices;
}

/** For all chats of this machine, until the user changes it. */
export const compareModeAtom = atomWithStorage<CompareMode>('chatCompareMode', {}, undefined, {
  getOnInit: true,
});
