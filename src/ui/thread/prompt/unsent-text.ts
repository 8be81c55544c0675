import { flushSync } from 'react-dom';
import { stateByConversation } from '../state-by-conversation.ts';

/** What the user has written and not sent yet. */
export const unsentTextAtom = stateByConversation('');

/** Puts a text that didn't leave back into its field, before what was written meanwhile. */
export function putBack(text: string, setText: (change: (typed: string) => string) => void): void {
  // The field shows it at once: a key that came in between would write over it.
  flushSync(() => setText((typed) => [text, typed].filter(Boolean).join('\n')));
}
