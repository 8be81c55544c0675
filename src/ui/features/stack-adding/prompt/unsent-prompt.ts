import { getDefaultStore, useAtom } from 'jotai';
import { useLayoutEffect, useRef } from 'react';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

const fieldOf = (shareId: string) => stackFieldId(shareId, 'prompt');

/** What the user has begun to ask for in a stack; "" stands for one that isn't made yet. */
export const stackPromptAtom = (shareId: string) => unsentTextAtom(fieldOf(shareId));

/** It outlasts the page, and goes along when the stack gets another id. */
export function useUnsentPrompt(shareId: string) {
  const before = useRef(shareId);
  useLayoutEffect(() => {
    keepUnsentText(fieldOf(shareId));
    const store = getDefaultStore();
    const left = stackPromptAtom(before.current);
    const text = store.get(left);
    if (before.current !== shareId && text) {
      store.set(left, '');
      returnPrompt(text, shareId);
    }
    before.current = shareId;
  }, [shareId]);
  return useAtom(stackPromptAtom(shareId));
}

/** What nothing has come of stands in its field again. */
export function returnPrompt(text: string, shareId = ''): void {
  getDefaultStore().set(stackPromptAtom(shareId), (typed) =>
    [text, typed].filter(Boolean).join(' '),
  );
}
