import { atom, getDefaultStore } from 'jotai';

/** What developers can make fail, to see what users would. */
export type CoworkFailure =
  | 'sendPrompt'
  | 'createSession'
  | 'sessionStream'
  | 'sessionList'
  | 'sessionInit'
  | 'approvalResponse'
  | 'sharingStatus';

export const simulatedFailuresAtom = atom<Partial<Record<CoworkFailure, boolean>>>({});

/** Draws the page as other programs hold it. */
export const embeddedOverrideAtom = atom(false);

/**
 * How often something is asked for while developers look on, in milliseconds. 0: never, also not at first.
 * Without a value it is as for users.
 */
export const pollIntervalsAtom = atom<{ 'activity-feed'?: number | undefined }>({});

/** Fails where a developer wants it to. */
export function simulateFailure(failure: CoworkFailure): void {
  if (getDefaultStore().get(simulatedFailuresAtom)[failure]) {
    throw new Error(`Simulated: ${failure}`);
  }
}
