import { useState } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';

/** How the next prompt is to be taken: as the user says, until the session works in another way. */
export function useNextMode(ofSession: CoworkMode): [CoworkMode, (mode: CoworkMode) => void] {
  const [choice, setChoice] = useState({ ofSession, mode: ofSession });
  const mode = choice.ofSession === ofSession ? choice.mode : ofSession;
  return [mode, (chosen) => setChoice({ ofSession, mode: chosen })];
}
