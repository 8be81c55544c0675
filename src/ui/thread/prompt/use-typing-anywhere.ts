import { type RefObject, useEffect } from 'react';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import type { PromptHandle } from '../thread-handle.ts';

/**
 * A choice that was clicked in a menu leaves the keyboard nowhere. Whoever types on then means the field.
 *
 * @param focusPrompt before the key is written, which therefore isn't lost. Absent where others want the key.
 */
export function useTypingAnywhere(
  promptRef: RefObject<PromptHandle | null>,
  focusPrompt: (() => void) | undefined,
): void {
  useEffect(() => {
    if (!focusPrompt) return;
    const takeKey = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
      // The space bar scrolls, unless a text has been begun.
      const isWriting = promptRef.current?.hasText() ?? false;
      const isText = (isWriting ? /^.$/u : /^\S$/u).test(key) && !ctrlKey && !metaKey && !altKey;
      const isBelowDialog = document.body.classList.contains(openBodyClass);
      if (isText && target === document.body && !isBelowDialog) focusPrompt();
    };
    document.addEventListener('keydown', takeKey);
    return () => document.removeEventListener('keydown', takeKey);
  }, [promptRef, focusPrompt]);
}
