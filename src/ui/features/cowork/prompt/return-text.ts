import { useStore } from 'jotai';
import { useCallback } from 'react';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { keepPrompt } from './keep-prompt.ts';

/** Puts a text that didn't leave back into its field, before what was written meanwhile. */
export function useReturnText(): (fieldId: string, text: string) => void {
  const store = useStore();
  return useCallback(
    (fieldId, text) => {
      putBack(text, (change) => store.set(unsentTextAtom(fieldId), change));
      // The field may not be on the screen.
      keepPrompt(fieldId);
    },
    [store],
  );
}
