/** What other features take from the page of a stack. */

import { lazy } from 'react';

/** The names of all emoji are large: put a `Suspense` around it. */
export const EmojiPicker = lazy(async () => ({
  default: (await import('./emoji/stack-emoji-picker.tsx')).StackEmojiPicker,
}));
