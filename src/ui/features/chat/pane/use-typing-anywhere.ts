import { getDefaultStore } from 'jotai';
import { useEffect } from 'react';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { unsentTextAtom } from '../assistant/chat-state.ts';

/**
 * A choice that was clicked in a menu leaves the keyboard nowhere. Whoever types on then means the field.
 *
 * @param focusField before the key is written, which therefore isn't lost. Absent where others want the key.
 */
export function useTypingAnywhere(
  conversationId: string,
  focusField: (() => void) | undefined,
): void {
  useEffect(() => {
    if (!focusField) return;
    const takeKey = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
      // The space bar scrolls, unless a text has been begun.
      const isWriting = getDefaultStore().get(unsentTextAtom(conversationId)) !== '';
      const isText = (isWriting ? /^.$/u : /^\S$/u).test(key) && !ctrlKey && !metaKey && !altKey;
      const isBelowDialog = document.body.classList.contains(openBodyClass);
      if (isText && target === document.body && !isBelowDialog) focusField();
    };
    document.addEventListener('keydown', takeKey);
    return () => document.removeEventListener('keydown', takeKey);
  }, [conversationId, focusField]);
}
