import { useStore } from 'jotai';
import { useCallback } from 'react';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

/** Where the field of a session keeps what isn't sent yet. */
export const fieldOfSession = (sessionId: string) => `cowork:${sessionId}`;

/** Puts a text that didn't leave back into its field, before what was written meanwhile. */
export function useReturnText(): (fieldId: string, text: string) => void {
  const store = useStore();
  return useCallback(
    (fieldId, text) => putBack(text, (change) => store.set(unsentTextAtom(fieldId), change)),
    [store],
  );
}
